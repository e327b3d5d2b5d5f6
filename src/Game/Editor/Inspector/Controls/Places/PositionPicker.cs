using System.Numerics;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// Two fields for a place on the game's screen, in percent or in pixels. The fields may also hold formulas, which are shown unchanged in
/// either unit.
/// </summary>
public sealed class PositionPicker : ZVEditorBase, ICrosshairPicker
{
    private const float FieldWidth = 50;
    private const float Gap = 3;
    private const float UnitsWidth = 17;
    private const float Percent = 100;
    private static readonly Vector2 screen = new(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);

    public Button crosshair = null!;
    public InputField x = null!;
    public InputField y = null!;
    public Text units = null!;
    public bool usingPercentUnits = true;

    /// <summary>The corner of a room (0 to 3) that is edited here, or -1.</summary>
    public int perspectiveCorner = -1;

    /// <summary>Called after each change by the author. An axis with an empty field isn't used.</summary>
    public Action? onEndEdit;

    private FloatExpression2 place;

    /// <summary>The place in percent, whatever the fields show.</summary>
    public FloatExpression2 percent
    {
        get => new(Read(x, place.x, unit.X), Read(y, place.y, unit.Y));
        set
        {
            place = value;
            x.SetSilently(TextOf(value.x, unit.X));
            y.SetSilently(TextOf(value.y, unit.Y));
        }
    }

    /// <summary>What the fields count for each percent.</summary>
    private Vector2 unit => usingPercentUnits ? Vector2.One : screen / Percent;

    /// <param name="parent">The control that it belongs to.</param>
    /// <param name="withFormulas">The fields take formulas in curly brackets too.</param>
    public static PositionPicker Make(Transform parent, bool withFormulas) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Position", parent).Fill();
            return root.gameObject.AddComponent<PositionPicker>(p =>
            {
                p.x = p.Field("X", 0, withFormulas);
                p.y = p.Field("Y", FieldWidth + Gap, withFormulas);
                p.units = Text.Make(root, "Units", "%", Corner.MiddleCenter, Theme.Plum);
                p.units.rectTransform.Put(Corner.UpperLeft, 2 * (FieldWidth + Gap), 0, UnitsWidth, UI.FieldHeight);
                p.crosshair = UI.ToolButton(root, "Crosshair", Resources.LoadSprite("UI/Tools", "crosshair"), p.SelectUsingCrosshair);
                p.crosshair.rectTransform.Put(Corner.UpperLeft, 2 * (FieldWidth + Gap) + UnitsWidth + Gap, 0, 17, UI.FieldHeight);
            });
        });

    /// <summary>Lets the author choose between percent and pixels with a click on the unit.</summary>
    public void AllowSwitch()
    {
        units.catchesPointer = true;
        units.gameObject.AddComponent<ClickReport>().onClick = SwitchUnits;
    }

    /// <summary>Shows the same place in the other unit.</summary>
    public void SwitchUnits()
    {
        var place = percent;
        usingPercentUnits = !usingPercentUnits;
        units.text = usingPercentUnits ? "%" : "px";
        percent = place;
    }

    /// <summary>The next click into the game's picture chooses the place.</summary>
    public void SelectUsingCrosshair() => editor.pickerUsingCrosshair = this;

    public void TakePoint(Vector2 share)
    {
        percent = new FloatExpression2(Tenths(share.X, unit.X), Tenths(share.Y, unit.Y));
        onEndEdit?.Invoke();

        // No hand is more exact.
        static float Tenths(float share, float unit) => MathF.Round(share * Percent * unit, 1) / unit;
    }

    private InputField Field(string name, float left, bool withFormulas)
    {
        var field = withFormulas ? UI.Field<ExpInputField>(transform, name) : UI.Field<ZVInputField>(transform, name);
        field.isNullableField = true;
        field.contentType = withFormulas ? ContentType.Any : ContentType.Decimal;
        field.rectTransform.Put(Corner.UpperLeft, left, 0, FieldWidth, UI.FieldHeight);
        field.onEndEdit += _ => onEndEdit?.Invoke();
        return field;
    }

    /// <summary>A number that the author left alone keeps all its digits.</summary>
    private static FloatExpression Read(InputField field, FloatExpression known, float unit) =>
        field.text == TextOf(known, unit) ? known : FloatExpression.FromString(field.text) / unit;

    private static string TextOf(FloatExpression value, float unit) => (value * unit).ToString();
}
