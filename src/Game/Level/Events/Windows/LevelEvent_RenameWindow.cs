/*
 * Sets, extends or resets a window's title on the event's beat. Without a choreographer, nothing
 * is planned; without the window, the rename has no effect.
 */
using Zomvara;

namespace ZVLevelEditor;

public enum WindowNameAction
{
    Set,
    Append,
    Reset,
}

/// <summary>Changes a window's title.</summary>
[LevelEventInfo(dancesWindows: true)]
public sealed partial class LevelEvent_RenameWindow : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public WindowNameAction action { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableTextIf)), InputField(characterLimit: 200, multiline: true)]
    public string? text { get; set; } = "";

    public int window => y;

    public bool EnableTextIf() => action != WindowNameAction.Reset;

    public override string? GetTooltipText() =>
        action switch
        {
            WindowNameAction.Reset => null,
            WindowNameAction.Append => "+" + text,
            _ => text,
        };

    public override void Run()
    {
        if (game.windowChoreographer is { } choreographer)
            RunOnBeat(() => Rename(choreographer.dancers.ElementAtOrDefault(window)?.window));
    }

    private void Rename(Window? renamed)
    {
        // The text as a whole has to be in double square brackets to be looked up as a key:
        // "[[a]]" is, "[[a]] b" stays as it is. No cut at '|' is made here.
        if (action == WindowNameAction.Reset)
            renamed?.ResetTitle();
        else
            renamed?.SetTitle(LevelEvent_ShowStatusSign.Translated(text ?? ""), append: action == WindowNameAction.Append);
    }
}
