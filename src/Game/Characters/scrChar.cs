namespace Zomvara;

/// <summary>A character with its moods.</summary>
public class scrChar : ZVBase
{
    public static Dictionary<Character, CustomAnimationData> baseCharacterAnimations = [];
}
