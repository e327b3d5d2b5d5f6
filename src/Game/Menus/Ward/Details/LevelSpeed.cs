namespace Zomvara;

/// <summary>The speeds at which a level can be played.</summary>
public enum LevelSpeed
{
    Normal,
    Ice,
    Chili,
}
