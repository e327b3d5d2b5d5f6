/*
 * Scales a window on the event's beat, adapts its camera zoom to the new size and sets its pivot.
 * Decode keeps files without a zoom mode from zooming. Run leaves the work to Resize, which
 * finishes with UpdatePreset once scale, zoom and pivot are set. With a duration of 0 or less and
 * a formula as scale, the event asks to run in each frame.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>How the content of a window follows the window's size.</summary>
public enum ZoomMode
{
    Fill,
    Fit,
    None,
}

public enum PivotMode
{
    Default,
    AnchorEdge,
}

/// <summary>Changes a window's size.</summary>
[LevelEventInfo(dancesWindows: true, categories: [EventCategory.VisualFX])]
public sealed partial class LevelEvent_WindowResize : LevelEvent_Base, IDurationHaver
{
    [JsonProperty, Vector2Info(0, 0, 2, 2)]
    public FloatExpression2? scale { get; set; } = new(1, 1);

    [JsonProperty(enableIfMethod: nameof(EnableIfScale)), ToggleGroup]
    public ZoomMode zoomMode { get; set; }

    [JsonProperty, ToggleGroup]
    public PivotMode pivotMode { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnablePivotIf)), PositionPicker(crosshair: true, switchUnits: false, units: "%"), Off]
    public Float2? pivot { get; set; } = new Float2(50, 50);

    [
        JsonProperty(enableIfMethod: nameof(EnableAnchorTypeIf)),
        Dropdown([
            nameof(PivotAnchorType.LeftEdge),
            nameof(PivotAnchorType.RightEdge),
            nameof(PivotAnchorType.BottomEdge),
            nameof(PivotAnchorType.TopEdge),
        ])
    ]
    public PivotAnchorType anchorType { get; set; } = PivotAnchorType.LeftEdge;

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    /// <summary>Older files have no window number, because there was only one window.</summary>
    public int window => tab == Tab.Windows ? y : 0;

    public bool EnableIfScale() => scale.HasValue;

    public bool EnablePivotIf() => pivotMode == PivotMode.Default;

    public bool EnableAnchorTypeIf() => pivotMode == PivotMode.AnchorEdge;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            TooltipText.Named("editor.WindowResize.scale", scale),
            scale is { } size && size && zoomMode != ZoomMode.None ? ZVString.GetEnumValue(zoomMode) : null,
            TooltipText.Named("editor.WindowResize.pivot", EnablePivotIf() ? pivot : null)
        );

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // Without this, a file that has a scale but no zoom mode would get the default Fill, and
        // its camera would zoom along with the window.
        if (fields.Has(nameof(scale)) && !fields.Has(nameof(zoomMode)))
            zoomMode = ZoomMode.None;
    }

    /// <summary>It follows its formulas. A change that takes time would never get further than its first frame.</summary>
    public override bool runsInEachFrame => duration <= 0 && scale is { isFormula: true };

    public override void Run()
    {
        if (game.windowChoreographer is { } choreographer)
            RunOnBeat(() => Resize(choreographer.dancers.ElementAtOrDefault(window)));
    }

    private void Resize(WindowDancer? dancer)
    {
        if (dancer is null)
            return;
        var seconds = Seconds(duration);
        if (scale is { } factors)
        {
            // A formula gets its value here, from the level's state on the beat.
            var wanted = factors.UnboxToFloat2(game.currentLevel);
            // The limit comes after the formulas are worked out, so it holds for their results
            // too.
            wanted = wanted with
            {
                x = MathF.Min(wanted.x, WindowDancer.MaxWindowScale),
                y = MathF.Min(wanted.y, WindowDancer.MaxWindowScale),
            };
            // An anchor edge is passed only in AnchorEdge mode; otherwise a leftover anchorType is
            // ignored.
            dancer.SetScale(wanted, seconds, ease, pivotMode == PivotMode.AnchorEdge ? anchorType : PivotAnchorType.None);
            // An axis that isn't used counts with the window's present scale. With 1.5 and 0.5,
            // Fill takes the larger and zooms to 150, Fit the smaller and zooms to 50.
            var (x, y) = (wanted.xUsed ? wanted.x : dancer.windowScale.X, wanted.yUsed ? wanted.y : dancer.windowScale.Y);
            if (zoomMode != ZoomMode.None)
                dancer.SetCamZoom(100 * (zoomMode == ZoomMode.Fill ? MathF.Max(x, y) : MathF.Min(x, y)), seconds, ease);
        }
        // The pivot is in percent, so 50 becomes 0.5. In AnchorEdge mode, a stored pivot isn't
        // applied.
        if (pivotMode == PivotMode.Default && pivot is { } point)
            dancer.SetPivot(point with { x = point.x / 100, y = point.y / 100 }, ReferenceType.Center, ReferenceType.Center, seconds, ease);
        // With neither set, the dancer wasn't changed and needs no update.
        if (scale.HasValue || pivot.HasValue)
            dancer.UpdatePreset();
    }
}
