export { CardsScreen as Cards } from './cards-screen.tsx';
