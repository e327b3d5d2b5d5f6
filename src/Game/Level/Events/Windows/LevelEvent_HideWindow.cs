/*
 * Sets a window's visibility on the event's beat, and its transparency and frame if these are
 * given.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Hides or shows a window.</summary>
[LevelEventInfo(dancesWindows: true)]
public sealed partial class LevelEvent_HideWindow : LevelEvent_Base
{
    [JsonProperty(customLocalizationKey: "editor.SetVisible.visible"), ToggleGroup]
    public bool show { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableTransparentIf)), ToggleGroup, Off]
    public bool? transparent { get; set; } = false;

    [JsonProperty(enableIfMethod: nameof(EnableFramelessIf)), ToggleGroup, Off]
    public bool? frameless { get; set; } = false;

    public int window => y;

    /// <summary>
    /// An option that holds a value stays enabled outside advanced mode, so that a set value can
    /// still be changed.
    /// </summary>
    public bool EnableTransparentIf() => isAdvanced || transparent.HasValue;

    public bool EnableFramelessIf() => isAdvanced || frameless.HasValue;

    public override string GetTooltipText() => ZVString.Get(show ? "editor.SetVisible.show" : "editor.SetVisible.hide");

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Without a choreographer or a window of this number, the event does nothing.
            if (game.windowChoreographer?.dancers.ElementAtOrDefault(window) is not { } dancer)
                return;
            dancer.SetVisible(show);
            // Null leaves the window's transparency alone, while false switches it off; frameless
            // works likewise.
            if (transparent is { } seeThrough)
                dancer.window.SetTransparent(seeThrough);
            if (frameless is { } bare)
                dancer.window.SetFrameless(bare);
        });
}
