namespace Zomvara;

/// <summary>He is stuck in the lift, and she sings down the shaft. The town goes by outside, and now and then hangs upside down.</summary>
public sealed class Level_DistantDuet(ZVLevelData data) : LevelBase(data)
{
    private const string NightShift = "nightshift";
    private const float HandsY = -25;
    private const float MirroredTownY = 48;

    private Background sky = null!;
    private Background cityBack = null!;
    private Background cityFront = null!;
    private Background cityBack2 = null!;
    private Background cityFront2 = null!;
    private Background[] skyBackgrounds = [];
    private Background[] skyBackgrounds2 = [];
    private float skySpeedMult = 1;
    private Tween? skySpeedTween;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        var light = data!.settings.description == NightShift ? "_Blue/0" : "";
        sky = Vfx.AddBg("Intimate_SkySS" + light, gc.intimate_skyScrollX, 0);
        cityBack = TinTelephone.Town("Intimate_CityBackSS" + light, gc.intimate_cityBackScrollX);
        cityBack2 = TinTelephone.Town("Intimate_CityBackSS", gc.intimate_cityBackScrollX);
        cityFront = TinTelephone.Town("Intimate_CityFrontSS" + light, gc.intimate_cityFrontScrollX);
        cityFront2 = TinTelephone.Town("Intimate_CityFrontSS", gc.intimate_cityFrontScrollX);
        skyBackgrounds = [sky, cityBack, cityFront];
        skyBackgrounds2 = [cityBack2, cityFront2];
        ToggleSecondSky(false);
        runFirstActionBarInPreactions = true;
        yield return Wait.Frame;
        foreach (var layer in skyBackgrounds2)
        {
            layer.transform.angle = 180;
            // It turns about its corner, which is on the other side then.
            layer.transform.x = -layer.transform.x;
            layer.transform.y = MirroredTownY;
            layer.SetGreyscale(true);
        }
    }

    [LevelCall]
    public void SetNightMode()
    {
        foreach (var ward in GameObject.FindComponents<ZVMainWard>())
            ward.SetNightMode(true);
    }

    /// <summary>Who plays alone has Vuzuz's hand beside the own one.</summary>
    [LevelCall]
    public void DDHandSetup(bool isNightShift)
    {
        if (!GC.twoPlayerMode)
        {
            if (!isNightShift)
                SetHandToVuzuz(0, rightHand: false);
            SetHandToVuzuz(2, rightHand: false);
        }
        game.handController2.UpdateHandsPositions(GC.twoPlayerMode ? scnGame.GetP2HandUpdateType() : HandUpdateType.LeftHand);
        game.handController1.UpdateHandsPositions(scnGame.GetP1HandUpdateType());
        game.handController1.transform.y = game.handController2.transform.y = HandsY;
    }

    [LevelCall]
    public void GlowHandsOn() => BorderHands(Color.white);

    [LevelCall]
    public void GlowHandsOff() => BorderHands(Color.clear);

    [LevelCall]
    public void Room1HandSetup(bool isNightShift)
    {
        game.handController0.Show(true, instant: true);
        var hands = isNightShift && !GC.twoPlayerMode ? HandUpdateType.RightHand : HandUpdateType.BothHands;
        game.handController0.UpdateHandsPositions(hands, 0);
    }

    [LevelCall]
    public void HideVuzuzHand()
    {
        if (!GC.twoPlayerMode)
            game.handController2.leftArm.Toggle(HandAction.Hide, scrHandController.MoveTime);
    }

    /// <summary>Lets the town go by faster or slower. A change that still runs is finished first.</summary>
    [LevelCall]
    public void SetSkySpeed(float speed, float durBeats, string easeStr)
    {
        skySpeedTween?.Kill(complete: true);
        if (durBeats == 0)
        {
            Scroll(speed);
            return;
        }
        skySpeedTween = Tween.To(
            () => skySpeedMult,
            Scroll,
            speed,
            conductor.DurationBeatsToTime(durBeats),
            new() { ease = ZVUtils.ParseEnum(easeStr, Ease.Linear), target = sky }
        );
    }

    /// <summary>The town that hangs from the sky.</summary>
    [LevelCall]
    public void ToggleSecondSky(bool on)
    {
        foreach (var layer in skyBackgrounds2)
            layer.visible = on;
    }

    [LevelCall]
    public void ToggleGreySky(bool on)
    {
        foreach (var layer in skyBackgrounds)
            layer.SetGreyscale(on);
    }

    private void Scroll(float mult)
    {
        skySpeedMult = mult;
        foreach (
            var (layer, speed) in (ReadOnlySpan<(Background, float)>)
                [
                    (sky, gc.intimate_skyScrollX),
                    (cityBack, gc.intimate_cityBackScrollX),
                    (cityBack2, gc.intimate_cityBackScrollX),
                    (cityFront, gc.intimate_cityFrontScrollX),
                    (cityFront2, gc.intimate_cityFrontScrollX),
                ]
        )
            layer.velocity = layer.velocity with { X = speed * mult };
    }

    private void BorderHands(Color color) => SetAllHandsBorderColor(color.r, color.g, color.b, color.a, 0);
}
