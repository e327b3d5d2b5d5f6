/*
 * Switches a window's content to a room or to the layer above all rooms, and moves, turns or zooms
 * its camera. Each of these four is optional, and null leaves it out of the event. Run checks for
 * a choreographer at once but looks for the window only when the beat comes, in Show, which then
 * makes one call for each value that is set.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>What a window shows: the layer above all rooms, or one of the rooms.</summary>
public enum WindowContentMode
{
    OnTop,
    Room,
}

/// <summary>Chooses what a window shows, and which part of it.</summary>
[LevelEventInfo(dancesWindows: true)]
public sealed partial class LevelEvent_SetWindowContent : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public WindowContentMode? contentMode { get; set; } = WindowContentMode.OnTop;

    /// <summary>
    /// Counts from 0 to RoomCount - 1; the tooltip adds 1, so index 0 is shown as room 1.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableIfRoom)), IntInfo(0, ZVEditorConstants.RoomCount - 1), Dropdown]
    public int roomIndex { get; set; }

    [JsonProperty(customLocalizationKey: "editor.MoveCamera.cameraPosition"), Float2Info(-1000, -1000, 1000, 1000), PositionPicker, Off]
    public Float2? position { get; set; } = new Float2(50, 50);

    [JsonProperty(customLocalizationKey: "editor.MoveCamera.zoom"), IntInfo(1, 9999), InputField("%"), Off]
    public int? zoom { get; set; } = 100;

    [JsonProperty(customLocalizationKey: "editor.MoveCamera.angle"), FloatInfo(-9999, 9999), InputField("º"), Off]
    public float? angle { get; set; } = 0;

    [JsonProperty(enableIfMethod: nameof(EnableDurationIf)), InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableDurationIf))]
    public Ease ease { get; set; } = Ease.Unset;

    public int window => y;

    public bool EnableIfRoom() => contentMode == WindowContentMode.Room;

    /// <summary>
    /// Duration and ease serve only the camera's changes; the content switches without them.
    /// </summary>
    public bool EnableDurationIf() => position.HasValue || zoom.HasValue || angle.HasValue;

    /// <summary>
    /// Room has to come before the general case, which would otherwise take it and leave out the
    /// room's number. A null mode gives null, and Lines drops it.
    /// </summary>
    public override string GetTooltipText() =>
        TooltipText.Lines(
            contentMode switch
            {
                WindowContentMode.Room => ZVString.Get("editor.roomIndex").Replace("[index]", $"{roomIndex + 1}"),
                { } mode => ZVString.GetEnumValue(mode),
                _ => null,
            },
            TooltipText.Named("editor.MoveCamera.cameraPosition", position),
            TooltipText.Named("editor.MoveCamera.zoom", zoom),
            TooltipText.Named("editor.MoveCamera.angle", angle)
        );

    public override void Run()
    {
        if (game.windowChoreographer is { } choreographer)
            RunOnBeat(() => Show(choreographer));
    }

    private void Show(WindowChoreographer choreographer)
    {
        if (choreographer.dancers.ElementAtOrDefault(window) is not { } dancer)
            return;
        var seconds = Seconds(duration);
        // roomIndex counts only in Room mode; for OnTop, AllRooms is passed and a leftover index
        // is ignored.
        if (contentMode is { } mode)
            choreographer.SetWindowContentToRoom(window, mode == WindowContentMode.Room ? roomIndex : scrVfxControl.AllRooms);
        if (position is { } place)
            dancer.SetCamPosition(place, seconds, ease);
        if (angle is { } degrees)
            dancer.SetCamAngle(degrees, seconds, ease);
        if (zoom is { } percent)
            dancer.SetCamZoom(percent, seconds, ease);
    }
}
