/*
 * Names the movements that LetterMovementController can give a letter; it ignores None.
 */
namespace Zomvara;

public enum LetterMovementType
{
    None = 0,
    Shake = 1,
    Wave = 2,
    Swirl = 3,
}
