/*
 * Edits the colour of one ColorPicker, either as an entry of the palette or as a custom hex
 * colour. The state is paletteIndex: with CustomColor the value is lastValidColor, otherwise it is
 * the entry with that index. Clicks, typing and picked points change this state and the wheel's
 * colour, and ShowNumbers writes the wheel's colour back into the text fields. Changes of the
 * wheel itself only set a flag that OnFrame works off. Show loads the field's state, and OnHide
 * hands the result back and reports it if it differs.
 */
using System.Globalization;
using System.Numerics;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// Chooses an entry of the level's palette or a colour of the author's own. Meanwhile the field shows the choice; it takes it when the popup
/// closes.
/// </summary>
public sealed class ZVColorPickerPopup : EditorPopup
{
    private const int Gap = 4;
    private const int LeftWidth = 118;
    private const int SquareHeight = 64;
    private const int ChannelWidth = 28;
    private const int LineHeight = 19;
    private const int Columns = 4;
    private const int SwatchStep = 15;
    /// <summary>
    /// Lies just before the first palette index, so that index minus CustomColor gives the position
    /// of a toggle among the children of paletteColors.
    /// </summary>
    private const int CustomColor = -1;

    private readonly InputField[] channels = new InputField[4];
    private readonly List<(Toggle toggle, Image image)> palette = [];
    private ColorPicker colorPicker = null!;
    private CUIColorPicker wheel = null!;
    private AlphaSlider alphaSlider = null!;
    private InputField hexColor = null!;
    private RectTransform paletteColors = null!;
    private Image cover = null!;
    private int paletteIndex;
    /// <summary>
    /// Set by the wheel's callback and cleared by OnFrame, so many changes within a frame are
    /// handled once.
    /// </summary>
    private bool wheelMoved;

    /// <summary>The field in which the author types, and what was chosen before.</summary>
    private InputField? typedField;
    /// <summary>
    /// The value of paletteIndex when the focus last changed. RestoresEntry goes back to it.
    /// </summary>
    private int choiceBeforeTyping;

    /// <summary>The last six or eight digits that were a colour.</summary>
    private string lastValidColor = "";

    /// <summary>The choice, as the text that a field keeps.</summary>
    public string color
    {
        get => paletteIndex == CustomColor ? lastValidColor : new ColorOrPalette(paletteIndex).Encode(hasAlpha: false);
        set
        {
            // Choose comes first because it may overwrite lastValidColor with the wheel's colour.
            // A custom text that isn't a valid colour therefore leaves that colour in place.
            Choose(ColorOrPalette.FromString(value).GetIndex());
            if (paletteIndex == CustomColor && IsColor(value))
                TakeCustom(value);
        }
    }

    public void Show(ColorPicker field)
    {
        colorPicker = field;
        var hasAlpha = field.storesAlpha;
        var shown = field.sample.color;
        wheel.result = field.sample;
        wheel.Color = shown;
        // Filled for palette entries too, so that there is a valid colour before anything custom
        // is chosen.
        lastValidColor = shown.ToHex(hasAlpha);
        alphaSlider.gameObject.SetActive(hasAlpha);
        channels[3].gameObject.SetActive(hasAlpha);
        hexColor.characterLimit = hasAlpha ? 8 : 6;
        paletteColors.gameObject.SetActive(field.canUsePalette);
        for (var i = 0; i < palette.Count; i++)
        {
            // The swatches are coloured at each opening, so they follow the document's current
            // palette. A field that stores no alpha sees them opaque.
            var entry = new ColorOrPalette(i).ToColor(model.document.colorPalette);
            palette[i].image.color = hasAlpha ? entry : entry.WithAlpha(1);
        }
        // ShowChoice and not Choose, as the wheel already has the field's colour and must keep it.
        ShowChoice(field.colorOrPalette.GetIndex());
        ShowNumbers();
        var width = LeftWidth + (field.canUsePalette ? Gap + Columns * SwatchStep : 0);
        // The third line is for the alpha slider: 64 + 4 + 57 = 125 with alpha, and 106 without.
        var height = SquareHeight + Gap + (hasAlpha ? 3 : 2) * LineHeight;
        Open((RectTransform)field.transform, width, height);
    }

    /// <summary>The next click into the game's picture takes the colour there.</summary>
    public void SelectUsingCrosshair() => editor.pickerUsingCrosshair = colorPicker;

    /// <summary>
    /// Takes the colour at a point given in fractions of the picture's size. Y runs against the
    /// rows of the texture: with a height of 100, 0.25 gives row 75.
    /// </summary>
    internal void TakePoint(Vector2 share)
    {
        if (editor.textureForCrosshair is not { } texture)
            return;
        // The upper and right edges belong to the last pixels.
        var x = Math.Min((int)(share.X * texture.width), texture.width - 1);
        var y = Math.Min((int)((1 - share.Y) * texture.height), texture.height - 1);
        // Goes through the setter, so the point becomes a custom colour even if a palette entry
        // was chosen.
        color = texture.GetPixel(x, y).WithAlpha(1).ToHex(colorPicker.storesAlpha);
    }

    protected override void Build()
    {
        wheel = CUIColorPicker.Make(panel, LeftWidth, SquareHeight, barWidth: 13);
        ((RectTransform)wheel.transform).Put(Corner.UpperLeft, Margin, -Margin, LeftWidth, SquareHeight);
        cover = EditorLook.Block(panel, "Cover", Theme.Paper.WithAlpha(.6f));
        cover.rectTransform.Put(Corner.UpperLeft, Margin, -Margin, LeftWidth, SquareHeight);
        wheel.SetOnValueChangeCallback(_ => wheelMoved = true);

        var y = -Margin - SquareHeight - Gap;
        hexColor = UI.Field(panel, "Hex");
        hexColor.rectTransform.Put(Corner.UpperLeft, Margin, y, 66, UI.FieldHeight);
        // Returning '\0' drops the character, so only hex digits get in, as capitals.
        hexColor.onValidateInput = static (_, _, c) => char.IsAsciiHexDigit(c) ? char.ToUpperInvariant(c) : '\0';
        hexColor.onValueChanged = TypeHex;
        // Replaces an unfinished entry, such as three digits, with the colour that the wheel has.
        hexColor.onEndEdit = _ => ShowNumbers();
        var sampler = UI.ToolButton(panel, "Sample", Resources.LoadSprite("UI/Tools", "eyedropper"), SelectUsingCrosshair);
        sampler.rectTransform.Put(Corner.UpperLeft, Margin + 70, y, 18, UI.FieldHeight);

        y -= LineHeight;
        for (var i = 0; i < channels.Length; i++)
        {
            // The order R, G, B, A is relied on by TypeChannel and ShowNumbers, which go by index.
            var channel = channels[i] = UI.Field(panel, "RGBA"[i..(i + 1)]);
            channel.contentType = ContentType.Integer;
            channel.characterLimit = 3;
            channel.rectTransform.Put(Corner.UpperLeft, Margin + i * (ChannelWidth + 2), y, ChannelWidth, UI.FieldHeight);
            channel.onValueChanged = _ => TypeChannel(channel);
        }
        alphaSlider = AlphaSlider.Make(panel, wheel);
        ((RectTransform)alphaSlider.transform).Put(Corner.UpperLeft, Margin, y - LineHeight, LeftWidth, UI.FieldHeight);
        // Changing the alpha makes the choice a custom one. The handler is added with += to keep
        // those the slider already has.
        alphaSlider.slider.onValueChanged += _ => ShowChoice(CustomColor);
        BuildPalette();
    }

    protected override void OnHide()
    {
        if (editor.pickerUsingCrosshair == colorPicker)
            editor.pickerUsingCrosshair = null;
        var chosen = color;
        // Compares decoded values and not texts. onEndEdit is invoked only if they differ.
        var isChanged = ColorOrPalette.FromString(chosen) != colorPicker.colorOrPalette;
        // The sample still shows what the wheel had last.
        colorPicker.color = isChanged ? chosen : colorPicker.color;
        if (isChanged)
            colorPicker.onEndEdit?.Invoke(chosen);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Colours that lie below the popup can be taken too.
        panel.gameObject.SetActive(editor.pickerUsingCrosshair != colorPicker);
        // Comes before the early return, because the focus can change while the wheel rests.
        FollowTyping();
        if (!wheelMoved)
            return;
        wheelMoved = false;
        // While a palette entry is chosen, the wheel only mirrors it and must not replace the
        // custom colour.
        if (paletteIndex == CustomColor)
            lastValidColor = wheel.Color.ToHex(colorPicker.storesAlpha);
        ShowNumbers();
    }

    private void BuildPalette()
    {
        paletteColors = RectTransform.Make("Palette", panel);
        paletteColors.Put(Corner.UpperLeft, Margin + LeftWidth + Gap, -Margin, Columns * SwatchStep, 6 * SwatchStep);
        var group = paletteColors.gameObject.AddComponent<ToggleGroup>();
        // Starting with CustomColor makes the custom toggle child 0 and palette entry i child i +
        // 1, which ShowChoice counts on.
        for (var i = CustomColor; i < ZVEditorConstants.ColorPaletteSize; i++)
        {
            // The click handler needs a copy, since the loop variable is shared by all rounds and
            // would have its final value.
            var index = i;
            // Entry 6 has place 7, which is column 3 of row 1.
            var place = i - CustomColor;
            var edge = EditorLook.Block(paletteColors, $"{i}", Theme.Ink);
            edge.rectTransform.Put(
                Corner.UpperLeft,
                place % Columns * SwatchStep,
                -(place / Columns) * SwatchStep,
                SwatchStep - 1,
                SwatchStep - 1
            );
            var ground = EditorLook.Block(edge.transform, "Ground", Theme.Paper);
            ground.rectTransform.Fill(1, 1, 1, 1);
            var image =
                i == CustomColor
                    ? Image.Make(ground.transform, "Icon", Resources.LoadSprite("UI/Tools", "edit"))
                    : EditorLook.Block(ground.transform, "Color", Color.white);
            if (i != CustomColor)
                image.rectTransform.Fill();
            var mark = EditorLook.Block(edge.transform, "Mark", Theme.Ink);
            mark.rectTransform.Put(Corner.LowerRight, -1, 1, 6, 6);
            EditorLook.Block(mark.transform, "Dot", Color.white).rectTransform.Fill(1, 1, 1, 1);
            // Clicks on these have to reach the edge, which carries the toggle and the
            // ClickReport.
            foreach (var part in new[] { ground, image, mark })
                part.catchesPointer = false;
            var toggle = edge.gameObject.AddComponent<Toggle>(t =>
            {
                t.mark = mark;
                t.group = group;
            });
            toggle.gameObject.AddComponent<ClickReport>().onClick = () => Choose(index);
            // The custom toggle is left out, so that palette[i] is entry i.
            if (i != CustomColor)
                palette.Add((toggle, image));
        }
    }

    private void Choose(int index)
    {
        // A colour of the author's own begins with that of the palette.
        if (index == CustomColor && paletteIndex != CustomColor)
            lastValidColor = wheel.Color.ToHex(colorPicker.storesAlpha);
        ShowChoice(index);
        colorPicker.ShowBorder(index != CustomColor);
        // A custom colour is decoded without a palette, hence the null.
        wheel.Color = index == CustomColor ? ColorOrPalette.FromString(lastValidColor).ToColor(null) : palette[index].image.color;
    }

    /// <summary>
    /// Marks the choice and locks or frees the wheel, but leaves the colour alone. Callers that
    /// bring a new colour set it themselves.
    /// </summary>
    private void ShowChoice(int index)
    {
        paletteIndex = index;
        paletteColors.GetChild(index - CustomColor).gameObject.GetComponent<Toggle>()!.SetSilently(true);
        wheel.interactable = index == CustomColor;
        cover.gameObject.SetActive(index != CustomColor);
    }

    /// <summary>
    /// Expects a valid colour in hex. The callers either check it with IsColor or make it with
    /// ToHex.
    /// </summary>
    private void TakeCustom(string hex)
    {
        lastValidColor = hex;
        wheel.Color = ColorOrPalette.FromString(hex).ToColor(null);
    }

    private bool IsColor(string text) => ZVEditorUtils.StringIsValidHexColor(text, colorPicker.storesAlpha);

    private void FollowTyping()
    {
        // Null when neither the hex field nor a channel has the focus.
        var focused = hexColor.isFocused ? hexColor : Array.Find(channels, static field => field.isFocused);
        if (focused == typedField)
            return;
        typedField = focused;
        choiceBeforeTyping = paletteIndex;
    }

    /// <summary>Escape restores the field's text, and with it the entry of the palette that was chosen.</summary>
    private bool RestoresEntry(InputField field)
    {
        // Text that differs from lastValue is ordinary typing, and with a custom colour before
        // there is no entry to go back to. True tells the caller to stop.
        if (choiceBeforeTyping == CustomColor || field.text != field.lastValue)
            return false;
        Choose(choiceBeforeTyping);
        return true;
    }

    private void TypeHex(string text)
    {
        // Six digits are an opaque colour.
        var hex = colorPicker.storesAlpha && text.Length == 6 ? text + "FF" : text;
        // RestoresEntry stands last because it changes the choice. Text set while the field has no
        // focus is ignored.
        if (!hexColor.isFocused || !IsColor(hex) || RestoresEntry(hexColor))
            return;
        ShowChoice(CustomColor);
        TakeCustom(hex);
    }

    private void TypeChannel(InputField channel)
    {
        if (!channel.isFocused || RestoresEntry(channel))
            return;
        // An empty field fails to parse and leaves number at 0, so it becomes "0", as does "-5".
        // "300" becomes "255".
        if (!int.TryParse(channel.text, CultureInfo.InvariantCulture, out var number) || number is < 0 or > 255)
        {
            channel.SetSilently(number > 255 ? "255" : "0");
            // The next digit takes the place of the zero.
            if (number <= 255)
                channel.SelectAll();
        }
        // int.Parse throws on an empty text, so the correction above must come first. The alpha
        // field is read even while it is hidden, and ShowNumbers fills it in either case.
        var c = Array.ConvertAll(channels, static field => int.Parse(field.text, CultureInfo.InvariantCulture) / 255f);
        ShowChoice(CustomColor);
        TakeCustom(new Color(c[0], c[1], c[2], c[3]).ToHex(colorPicker.storesAlpha));
    }

    /// <summary>Writes the colour into the fields that the author isn't typing in.</summary>
    private void ShowNumbers()
    {
        var c = wheel.Color;
        if (!hexColor.isFocused)
            hexColor.SetSilently(c.ToHex(colorPicker.storesAlpha));
        // One focused channel holds back all four, as they are read together while typing.
        if (Array.Exists(channels, static field => field.isFocused))
            return;
        ReadOnlySpan<float> values = [c.r, c.g, c.b, c.a];
        // Rounding brings a typed number back unchanged, even if dividing by 255 and multiplying
        // again lands slightly below it.
        for (var i = 0; i < channels.Length; i++)
            channels[i].SetSilently(((int)MathF.Round(values[i] * 255)).ToString(CultureInfo.InvariantCulture));
    }
}
