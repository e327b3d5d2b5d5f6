/*
 * Tells with which neighbour of its room a decoration trades places.
 */
namespace Zomvara;

public enum VerticalDirection
{
    Up,
    Down,
}
