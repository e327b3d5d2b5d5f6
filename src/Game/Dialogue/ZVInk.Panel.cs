namespace Zomvara;

// The panel and the press, as levels and other scenes call them.
public sealed partial class ZVInk
{
    public void ShowPanel()
    {
        visible = true;
        UpdatePanelPosition();
        panel.Show(weightlifterInGameDialogue);
    }

    public void HidePanel(bool instant)
    {
        visible = false;
        typer.EndLine();
        panel.Hide(instant);
    }

    public void ClearPanel() => panel.dialogueTextLatinPixel.text = panel.dialogueTextVector.text = "";

    public void SetPanelSide(PanelSide side) => SetPanelAnchor(side == PanelSide.Top ? 1 : 0);

    public void SetPanelAnchor(float y)
    {
        anchorY = y;
        UpdatePanelPosition();
    }

    public void SetPanelRoom(int newRoom) => room = newRoom;

    public void SetPortraitSide(PortraitSide side) => panel.SetPortraitSide(side);

    public void UpdatePanelPosition()
    {
        if (weightlifterInGameDialogue)
            return;
        var bottom = 0f;
        var top = 0f;
        if (room >= 0 && Vfx.Exists() && room < Vfx.rooms.Length)
        {
            var place = Vfx.rooms[room].quad.NormalizedRect();
            bottom = place.y * scrVfxControl.CanvasHeight;
            top = (place.y + place.height - 1) * scrVfxControl.CanvasHeight;
            // In a low room, the panel must still be seen whole. With a room that moves out of the picture, it leaves too.
            if (place.y >= 0 && place.y + place.height <= 1)
            {
                var space = scrVfxControl.CanvasHeight - panel.wholeHeight;
                bottom = Math.Min(bottom, space);
                top = Math.Max(top, -space);
            }
        }
        panel.Place(anchorY, bottom, top);
    }

    /// <summary>The press that goes on with the dialogue. It doesn't reach the game too.</summary>
    public bool InputNext()
    {
        if (game.Exists() && (game.paused || game.hasJustResumed))
            return false;
        // A question may lie over the words.
        if (isEditorTutorial && !editor.tutorial.hasKeys)
            return false;
        var isHurried = DebugSettings.instance.Debug && Input.GetKey(Key.LeftControl) && ZVInput.anyPlayerIsPressed;
        var isPressed = ZVInput.confirmWentDown || isHurried;
        if (isPressed && !isEditorTutorial)
            ZVInput.touchBlocked = true;
        return isPressed;
    }

    public bool InputFaster() => !(game.Exists() && game.paused) && ZVInput.confirmIsPressed;

    internal void PlayPress() => PlaySound("sndMenuButtonPush", 1, ZVUtils.GetMixerGroup(MixerPath.LevelDialogue));
}
