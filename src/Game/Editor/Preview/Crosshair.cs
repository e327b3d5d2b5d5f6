using System.Numerics;
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Follows the pointer over the game's picture while a place or a colour is chosen there. The next click ends it.</summary>
public sealed class Crosshair : ZVEditorBase
{
    private const string Faint = "<color=#ffffff99>";
    private const string FaintOnLight = "<color=#00000099>";
    private const float Half = 0.5f;
    private const float SamePlacePixels = 10;

    /// <summary>The corners of a room in the order of its outline.</summary>
    private static readonly int[] outline = [0, 2, 3, 1];

    private readonly Image[] sides = new Image[4];
    private RectTransform picture = null!;
    private Image cross = null!;
    private Text label = null!;

    /// <summary>The ground on which the readout is written, so that it can be read over every picture.</summary>
    private Image plate = null!;
    private ICrosshairPicker? shown;
    private AnswerDelay delay;

    /// <summary>Where the pointer was when the choice began.</summary>
    private Vector2 start;

    /// <summary>The event for which the author chooses. Null for rows and decorations.</summary>
    private int? eventId;

    private static int? selectedId => editor.selectedControl?.levelEvent.uid;

    public static Crosshair Make(PreviewView view) =>
        GameObject.Assemble(() =>
        {
            var picture = view.gameView.rectTransform;
            return picture.gameObject.AddComponent<Crosshair>(c =>
            {
                c.picture = picture;
                for (var i = 0; i < c.sides.Length; i++)
                {
                    c.sides[i] = EditorLook.Block(picture, "Side", Theme.Yellow);
                    c.sides[i].catchesPointer = false;
                }
                c.cross = Image.Make(picture, "Crosshair", Resources.LoadSprite("UI/Tools", "crosshair"));
                c.cross.catchesPointer = false;
                c.plate = EditorLook.Block(c.cross.transform, "Plate", Theme.Ink);
                c.plate.catchesPointer = false;
                c.label = Text.Make(c.plate.transform, "Readout", "", TextAnchor.UpperLeft, Color.white);
                c.label.wrap = false;
                c.Hide();
            });
        });

    /// <summary>The picker keeps what it has.</summary>
    public void CancelCrosshairSelection()
    {
        editor.pickerUsingCrosshair = null;
        Hide();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (editor.pickerUsingCrosshair is not { } picker)
        {
            if (shown is not null)
                Hide();
            return;
        }
        // A tap on a touchpad can press and release in one frame, and the click on the picker's own button is no choice.
        var hasJustBegun = shown != picker;
        // After an undo or an arrow key, the panel can show another event, also one of the same type.
        var isForAnother = picker is Component { gameObject.activeInHierarchy: false } || !hasJustBegun && eventId != selectedId;
        // The clicks on what has opened over the picture meanwhile choose nothing.
        var isCovered = editor.keysAreFor != (picker is ColorPicker ? KeyOwner.Popup : KeyOwner.Level);
        if (editor.view.fullscreen || isForAnother || isCovered)
        {
            CancelCrosshairSelection();
            return;
        }
        if (hasJustBegun)
            Begin(picker);
        var share = editor.view.ShareAt(Input.mousePosition);
        var isInside = share is { X: >= 0 and <= 1, Y: >= 0 and <= 1 };
        cross.gameObject.SetActive(isInside);
        if (isInside)
        {
            var place = share * picture.size;
            cross.rectTransform.Put(
                TextAnchor.LowerLeft,
                place.X - cross.sprite!.width * Half,
                place.Y - cross.sprite.height * Half,
                cross.sprite.width,
                cross.sprite.height
            );
            var color = picker is ColorPicker ? ReadColor(share) : Color.white;
            plate.color = ZVEditorUtils.ColorIsDark(color) ? Color.white : Theme.Ink;
            label.text = picker is ColorPicker ? Describe(color) : ReadPlace(PlaceFor(picker, share));
            ShowPlate();
        }
        ShowCorners(picker, isInside ? share : null);
        if (hasJustBegun)
            return;
        // The second click of a double click on the picker's button is no choice either.
        var isSecondClick = !delay.isOverForClicks && Vector2.Distance(Input.mousePosition, start) < SamePlacePixels;
        if (Input.GetMouseButtonDown(0) && !isSecondClick)
        {
            CancelCrosshairSelection();
            if (isInside)
                picker.TakePoint(PlaceFor(picker, share));
        }
        else if (Input.GetMouseButtonDown(1) || Input.GetKeyDown(Key.Escape))
            CancelCrosshairSelection();
    }

    private void Begin(ICrosshairPicker picker)
    {
        shown = picker;
        start = Input.mousePosition;
        eventId = selectedId;
        delay.Start();
        editor.textureForCrosshair = null;
        if (picker is not ColorPicker)
            return;
        editor.PauseIfUnpaused();
        if (game is null || editor.view.visiblePicture is not { } drawn || GraphicsDevice.ReadBack(drawn) is not { Length: > 0 } pixels)
        {
            Log.Error("Texture is null");
            return;
        }
        editor.textureForCrosshair = new Texture2D(drawn.width, drawn.height, () => pixels);
    }

    private void ShowPlate()
    {
        const int margin = 2;
        var (width, height) = (label.preferredWidth, label.preferredHeight);
        plate.rectTransform.Put(
            TextAnchor.UpperLeft,
            cross.rectTransform.width + margin,
            -cross.rectTransform.height,
            width + 2 * margin,
            height + 2 * margin
        );
        label.rectTransform.Put(TextAnchor.UpperLeft, margin, -margin, width, height);
    }

    private void Hide()
    {
        shown = null;
        cross.gameObject.SetActive(false);
        foreach (var side in sides)
            side.gameObject.SetActive(false);
    }

    /// <summary>While windows dance, the picture is a desktop. Only the windows have their places there; all else lies in one of them.</summary>
    private static Vector2 PlaceFor(ICrosshairPicker picker, Vector2 share) =>
        picker is ColorPicker || model.selection.selectedControl?.tab == Tab.Windows ? share : PreviewView.ShareInWindow(share);

    private static string ReadPlace(Vector2 share)
    {
        const string unit = "</color>";
        var percent = share * 100;
        var (x, y) = (MathF.Round(share.X * scrVfxControl.CanvasWidth), MathF.Round(share.Y * scrVfxControl.CanvasHeight));
        return $"{percent.X:F1}{Faint},{unit}{percent.Y:F1}{Faint}%{unit}\n {x}{Faint},{unit}{y}{Faint}px{unit}";
    }

    private static Color ReadColor(Vector2 share)
    {
        var color = Color.black;
        if (editor.textureForCrosshair is { } texture)
            color = texture.GetPixel(
                Math.Min((int)(share.X * texture.width), texture.width - 1),
                Math.Min((int)((1 - share.Y) * texture.height), texture.height - 1)
            );
        return color.WithAlpha(1);
    }

    /// <summary>Writes the colour in itself, on a ground of the opposite brightness.</summary>
    private static string Describe(Color color)
    {
        var hex = color.ToHex(false);
        return $"{(ZVEditorUtils.ColorIsDark(color) ? FaintOnLight : Faint)}#</color><color=#{hex}>{hex}</color>";
    }

    /// <summary>Shows how the room would look if the corner that is being chosen lay under the pointer.</summary>
    private void ShowCorners(ICrosshairPicker picker, Vector2? pointed)
    {
        var corners = CornersOf(picker, pointed);
        for (var i = 0; i < sides.Length; i++)
        {
            sides[i].gameObject.SetActive(corners is not null);
            if (corners is null)
                continue;
            var from = corners[outline[i]] * picture.size;
            var way = corners[outline[(i + 1) % outline.Length]] * picture.size - from;
            var line = sides[i].rectTransform;
            line.Put(TextAnchor.LowerLeft, 0, 0, way.Length(), 1);
            line.pivot = new(0, Half);
            line.anchoredPosition = from;
            line.angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        }
    }

    private static Vector2[]? CornersOf(ICrosshairPicker picker, Vector2? pointed)
    {
        if (
            picker is not PositionPicker { perspectiveCorner: >= 0 and var corner }
            || model.selection.selectedControl?.levelEvent is not LevelEvent_SetRoomPerspective room
            || Array.Exists(room.cornersUsed, static used => !used)
        )
            return null;
        var seen = pointed ?? -Vector2.One;
        var corners = new Vector2[outline.Length];
        for (var i = 0; i < corners.Length; i++)
        {
            if (room.cornerPositions[i] is not { xUsed: true, yUsed: true } place)
                return null;
            corners[i] = PreviewView.ShareInPicture(new Vector2(place.x, place.y) / 100, seen);
        }
        if (pointed is { } share)
            corners[corner] = share;
        return corners;
    }
}
