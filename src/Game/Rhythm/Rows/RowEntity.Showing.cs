/*
 * Moves a row between hidden, patient only, row only and fully visible. Present picks the way in
 * when a level starts; Show first clears everything through Hide, then hands over to RowEntrance,
 * which calls back into SwitchRowTypeAppearance once its pulse has run. The shared state is
 * appearance: rowIsVisible derives from it and decides whether boxes or waves may be drawn, so it
 * has to be set before the entrance plays.
 */
using System.Numerics;

namespace Zomvara;

// How a row appears and disappears.
public sealed partial class RowEntity
{
    private const float CharPosX = 0;
    private const int SmokesNumber = 12;
    private const int SmokeOrder = -8;
    private const int ShakeCount = 10;
    private const int ShakeAmount = 2;

    private readonly RowEntrance entrance;

    /// <summary>The animation with which the row comes in. While it runs, the press box must not move.</summary>
    public Tween? entranceSequence => entrance.running;

    /// <summary>Shows the row for the first time in a level.</summary>
    public void Present(bool animate)
    {
        var level = game.currentLevel;
        if (level.charsOnlyOnStart)
        {
            Hide(keepCharacterVisible: true, effects: false);
            return;
        }
        // When animate is false, the level's noRowAnimsOnStart has no influence: the row appears
        // at once and with smoke.
        var type = level.noRowAnimsOnStart ? ShowAnimationType.InstantNoEffects : ShowAnimationType.FullAnimation;
        Show(animate ? type : ShowAnimationType.InstantWithEffects, setup: true, keepCharacterVisible: true);
    }

    public void Show(ShowAnimationType type, bool setup, bool keepCharacterVisible)
    {
        gameObject.SetActive(true);
        // Read before Hide overwrites appearance. A patient who was already in view gets a slide
        // of zero seconds.
        var patientWasHidden = appearance is RowVisibilityMode.Hidden or RowVisibilityMode.OnlyRow;
        Hide(appearance == RowVisibilityMode.OnlyCharacter, effects: false);
        // An instant entrance finishes inside Play, and its ShowRow turns on boxes or waves only
        // while rowIsVisible is true, so this can't wait until the end of the method.
        appearance = RowVisibilityMode.Visible;
        // When a level begins, rows that don't slide in wait for the bar, so that all of them appear together.
        if (setup && type != ShowAnimationType.FullAnimation)
            entrance.PlayOnNextBar(type, patientWasHidden);
        else
            entrance.Play(type, patientWasHidden);
        // Play switches the patient on in any case, so the caller's choice has to be applied after
        // it.
        character.visible = keepCharacterVisible;
        ShowIceWithPatient();
        appearance = keepCharacterVisible ? RowVisibilityMode.Visible : RowVisibilityMode.OnlyRow;
    }

    public void Hide(bool keepCharacterVisible, bool effects)
    {
        // Has to come first: cancelling completes a running entrance, and its last steps make
        // parts visible that the code below hides again.
        entrance.Cancel();
        // ToArray takes the positions now. A lazy query would run in the smoke loop, when the
        // boxes are already hidden, and find none.
        var boxesThatShowed = effects
            ? classicRowController.beatboxes.Where(static b => b.visible).Select(static b => b.transform.position).ToArray()
            : [];
        foreach (
            var part in (ReadOnlySpan<Entity>)
                [
                    heart,
                    lineLeft,
                    blanket,
                    clothEnd,
                    sheetOverLap,
                    lineHitLeftGreen,
                    lineHitLeft,
                    lineHitRight,
                    lineHitRightGreen,
                    playerBox,
                ]
        )
            part.visible = false;
        lineEntrance.visible = false;
        target.gameObject.SetActive(false);
        ShowElectricity();
        playerBox.SetHorizontalPosition(0);
        SwitchRowTypeAppearance(RowType.None);
        holdBar.Hide();
        character.visible = keepCharacterVisible;
        if (keepCharacterVisible)
            character.transform.x = CharPosX;
        ShowIceWithPatient();
        appearance = keepCharacterVisible ? RowVisibilityMode.OnlyCharacter : RowVisibilityMode.Hidden;
        classicRowController.SetVisible(false);
        // SwitchRowTypeAppearance returns early for None if the boxes are already gone, as in a
        // oneshot row, and then leaves the waves on.
        oneshotRowController.ToggleAllWavesVisible(false);
        if (!effects)
            return;
        foreach (var at in boxesThatShowed)
            AddSmoke(at);
        ShowRowSmokes();
        if (room is { } r)
            ZVUtils.Shake(r.camera, ShakeCount, ShakeAmount);
        DoRemoveRowEffects();
    }

    /// <summary>Shows boxes or a wave line, depending on the type of the row. Without a type it shows neither.</summary>
    public void SwitchRowTypeAppearance(RowType type)
    {
        var (classic, oneshot) = (type == RowType.Classic, type == RowType.Oneshot);
        oneshotRowController.transform.localScale = oneshot ? Vector3.One : Vector3.Zero;
        // The first box stands for all of them. Oneshot rows don't return here, because their
        // waves must be toggled even if the boxes are already hidden.
        if (
            classic == (classicRowController.transform.localScale.X != 0)
            && classic == classicRowController.beatboxes[0].visible
            && !oneshot
        )
            return;
        classicRowController.transform.localScale = classic ? Vector3.One : Vector3.Zero;
        classicRowController.SetVisible(classic && rowIsVisible);
        oneshotRowController.ToggleAllWavesVisible(oneshot && rowIsVisible);
    }

    public void ShowRowSmokes()
    {
        var (from, to) = (character.transform.position, heart.transform.position);
        // Counting from 1 leaves out the patient's own place and ends exactly at the heart: over a
        // distance of 120 the puffs stand at 10, 20 and so on to 120. Without the cast, integer
        // division would give 0 for each but the last.
        for (var i = 1; i <= SmokesNumber; i++)
            AddSmoke(Vector3.Lerp(from, to, i / (float)SmokesNumber));
    }

    public void DoRemoveRowEffects()
    {
        if (character.Exists())
        {
            var height = transform.position.Y + character.transform.localScale.Y / 2;
            // Three puffs, at 0, 2 and 4 to the right of the patient's position.
            for (var i = 0; i < 3; i++)
                AddSmoke(new Vector3(character.transform.position.X + 2 * i, height, 0));
        }
        if (heart.visible)
            AddSmoke(heart.transform.position);
        Vfx?.ShakeCam(ShakeCount, ShakeAmount, row.room);
    }

    private void AddSmoke(Vector3 at) => Smoke.Add(at.X, at.Y, new Vector2(transform.localScale.X, transform.localScale.Y), SmokeOrder);
}
