namespace Zomvara;

/// <summary>Checks a level's settings and files before it is published, installed or listed.</summary>
public static partial class LevelValidation
{
    public static readonly int[] DefaultRankMaxMistakes = [20, 15, 10, 5];
}
