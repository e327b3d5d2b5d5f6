using System.Numerics;

namespace Zomvara;

// Coming in and going.
public sealed partial class RowEntity
{
    private const float InitialCharPosX = -100;
    private const float CharPosX = 0;
    private const int SmokesNumber = 12;
    private const int SmokeOrder = -8;
    private const int ShakeCount = 10;
    private const int ShakeAmount = 2;
    private const float WaveSeconds = 0.6f;
    private const float SlideSeconds = 1;

    public scrExecuteOnCertainBeat? scheduledEntrance;
    public Tween? entranceSequence;
    public Tween? beatboxFadeTween;

    /// <summary>The next entrance slides the patient in.</summary>
    public bool animateCharacterEntrance = true;

    /// <summary>The first appearance in a level.</summary>
    public void Present(bool animate)
    {
        var level = game.currentLevel;
        if (level.charsOnlyOnStart)
            Hide(keepCharacterVisible: true, effects: false);
        else
            Show(
                !animate ? ShowAnimationType.InstantWithEffects
                    : level.noRowAnimsOnStart ? ShowAnimationType.InstantNoEffects
                    : ShowAnimationType.FullAnimation,
                setup: true,
                keepCharacterVisible: true
            );
    }

    public void Show(ShowAnimationType type, bool setup, bool keepCharacterVisible)
    {
        gameObject.SetActive(true);
        animateCharacterEntrance = appearance is RowVisibilityMode.Hidden or RowVisibilityMode.OnlyRow;
        Hide(appearance == RowVisibilityMode.OnlyCharacter, effects: false);
        appearance = RowVisibilityMode.Visible;
        // An instant one in a set-up waits for the bar, so that all rows come together.
        if (setup && type != ShowAnimationType.FullAnimation)
            scheduledEntrance = scrExecuteOnCertainBeat.Add(() => DoEntrance(type), 0);
        else
            DoEntrance(type);
        character.visible = keepCharacterVisible;
        appearance = keepCharacterVisible ? RowVisibilityMode.Visible : RowVisibilityMode.OnlyRow;
    }

    public void Hide(bool keepCharacterVisible, bool effects)
    {
        entranceSequence?.Kill(complete: true);
        beatboxFadeTween?.Kill(complete: true);
        if (scheduledEntrance is { } pending)
            pending.enabled = false;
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
        holdBar.visibleHold = false;
        character.visible = keepCharacterVisible;
        if (keepCharacterVisible)
            character.transform.x = CharPosX;
        appearance = keepCharacterVisible ? RowVisibilityMode.OnlyCharacter : RowVisibilityMode.Hidden;
        classicRowController.SetVisible(false);
        oneshotRowController.ToggleAllWavesVisible(false);
        if (!effects)
            return;
        foreach (var at in boxesThatShowed)
            Puff(at);
        ShowRowSmokes();
        if (room is { } r)
            ZVUtils.Shake(r.camera, ShakeCount, ShakeAmount);
        DoRemoveRowEffects();
    }

    /// <summary>Boxes, a living line, or neither.</summary>
    public void SwitchRowTypeAppearance(RowType type)
    {
        var (classic, oneshot) = (type == RowType.Classic, type == RowType.Oneshot);
        oneshotRowController.transform.localScale = oneshot ? Vector3.One : Vector3.Zero;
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
        for (var i = 1; i <= SmokesNumber; i++)
            Puff(Vector3.Lerp(from, to, i / (float)SmokesNumber));
    }

    public void DoRemoveRowEffects()
    {
        if (character.Exists())
        {
            var height = transform.position.Y + character.transform.localScale.Y / 2;
            for (var i = 0; i < 3; i++)
                Puff(new Vector3(character.transform.position.X + 2 * i, height, 0));
        }
        if (heart.visible)
            Puff(heart.transform.position);
        Vfx?.ShakeCam(ShakeCount, ShakeAmount, row.room);
    }

    private void Puff(Vector3 at) => Smoke.Add(at.X, at.Y, new Vector2(transform.localScale.X, transform.localScale.Y), SmokeOrder);

    /// <summary>A pulse runs out from the patient and pulls the row after it.</summary>
    private void DoEntrance(ShowAnimationType type)
    {
        entranceSequence?.Kill(complete: true);
        beatboxFadeTween?.Kill(complete: true);
        var instant = type != ShowAnimationType.FullAnimation;
        var width = GetRowWidth();
        if (!customPosition)
            character.transform.x = InitialCharPosX;
        oneshotRowController.ToggleAllWavesVisible(true);
        character.visible = true;
        characterMarker.transform.localScale = Vector3.Zero;
        playerBox.doingEntranceAnimation = true;

        entranceSequence = Sequence.Play(
            s =>
            {
                var slide = animateCharacterEntrance && !customPosition ? SlideSeconds : 0;
                s.Append(character.transform.TweenLocalX(CharPosX, slide, new() { ease = Ease.OutQuad }));
                s.Callback(() =>
                {
                    if (!instant)
                        Vfx?.ShakeCam(ShakeCount, ShakeAmount, row.room);
                    lineEntrance.visible = true;
                    heart.visible = !hideHeart;
                });
                s.Append(Tween.Run(WaveSeconds, k => DrawEntranceLine(k, width), new() { ease = Ease.OutSine }));
                s.Join(Tween.Run(WaveSeconds, k => heartContainer.x = -width * (1 - k), new() { ease = Ease.OutSine }));
                s.Join(
                    Tween.Run(
                        WaveSeconds,
                        k => heart.transform.localScale = new Vector3(k, k, 1),
                        new() { ease = Ease.OutBack, overshoot = 2.5f }
                    )
                );
                s.Callback(() =>
                {
                    SwitchRowTypeAppearance(row.rowType);
                    foreach (
                        var part in (ReadOnlySpan<Entity>)
                            [lineLeft, blanket, clothEnd, sheetOverLap, lineHitLeftGreen, lineHitRightGreen, lineHitLeft]
                    )
                        part.visible = true;
                    lineEntrance.visible = false;
                    target.gameObject.SetActive(true);
                    ShowElectricity();
                    SpreadHitLine(0);
                });
                s.Append(heartContainer.parent!.TweenShakePosition(0.3f, new Vector3(2, 2, 0), 50));
                s.Join(characterMarker.transform.TweenScale(1, 0.25f, new() { ease = Ease.OutBack }));
                // The deep tone of the hit line spreads from the press.
                s.Append(Tween.Run(WaveSeconds, SpreadHitLine, new() { ease = Ease.OutExpo }));
                s.Callback(() =>
                {
                    playerBox.doingEntranceAnimation = false;
                    playerBox.UpdateSize();
                    playerBox.visible = lineHitRight.visible = true;
                    lineEntrance.visible = false;
                });
            },
            new() { target = this, unscaled = false }
        );
        if (!instant)
            return;
        entranceSequence.Complete();
        if (type == ShowAnimationType.InstantWithEffects)
            ShowRowSmokes();
    }

    /// <summary>The line grows and its one long wave dies down.</summary>
    private void DrawEntranceLine(float k, float width)
    {
        lineEntrance.Resize(k * width);
        lineEntrance.SetPulse(0, 0.5f, 20 + k * width, 15 * (1 - k), 5 * k, 0.025f - 0.02f * k);
    }

    /// <summary>The deep tone of the hit line spreads from the press.</summary>
    private void SpreadHitLine(float k)
    {
        var width = playerBox.HitlineWidth;
        var half = width / 2;
        Span(lineHitLeftGreen, 0, half * (1 - k));
        Span(lineHitRightGreen, half * (1 + k), width + EndWidth);
        Span(lineHitLeft, half * (1 - k), half * (1 + k));
    }

    /// <summary>Stretches a piece of cloth from one place of the hit line to another.</summary>
    private static void Span(Entity cloth, float from, float to)
    {
        cloth.transform.x = (from + to) / 2;
        cloth.transform.localScale = cloth.transform.localScale with { X = MathF.Max(0, to - from) / StepWidth };
    }
}
