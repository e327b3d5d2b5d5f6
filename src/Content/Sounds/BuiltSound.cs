using System.Text.Json;

namespace Zomvara.Content;

/// <summary>What the tables of the game say of a finished sound. The step that makes it leaves this as a note.</summary>
public readonly record struct BuiltSound(SoundEntry Entry, SoundOffset Offset)
{
    public string ToNote() => JsonSerializer.Serialize(this);

    public static BuiltSound FromNote(string note) => JsonSerializer.Deserialize<BuiltSound>(note);
}
