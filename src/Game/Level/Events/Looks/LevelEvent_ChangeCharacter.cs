/*
 * Holds the settings of a character change: a character from the list, or the name of a custom
 * one, which is enabled only for Character.Custom.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Puts another character into a row.</summary>
[LevelEventInfo(defaultRow: 0)]
public sealed partial class LevelEvent_ChangeCharacter : LevelEvent_Base
{
    [JsonProperty, CharacterPicker(useDefaultCharacters: true, includesCustomChars: true)]
    public Character character { get; set; }

    /// <summary>
    /// Prepare and Run go by this name whenever it isn't empty, whatever character says.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableCustomIf)), DontShow]
    public string? customCharacter { get; set; } = "";

    [JsonProperty, ToggleGroup(options: [nameof(TransitionType.Smooth), nameof(TransitionType.Instant)])]
    public TransitionType transition { get; set; } = TransitionType.Instant;

    public bool EnableCustomIf() => character == Character.Custom;
}
