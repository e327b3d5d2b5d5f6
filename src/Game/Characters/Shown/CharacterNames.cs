namespace Zomvara;

/// <summary>What characters are called where players read or hear of them. A level's own characters have the names of their files.</summary>
public static class CharacterNames
{
    public static string Of(Character character, string? custom = null) => Custom(character, custom) ?? ZVString.GetEnumValue(character);

    /// <summary>A name for narrow places.</summary>
    public static string ShortOf(Character character, string? custom = null) =>
        Custom(character, custom) ?? ZVString.Get($"enum.{nameof(Character)}.{character}.short");

    private static string? Custom(Character character, string? name) =>
        character == Character.Custom && !string.IsNullOrEmpty(name) ? name : null;
}
