/*
 * Plays a timed demonstration in two poses, first the fist and then the finger. Build makes the
 * pictures and shows the first pose, and has to run before the first frame, because OnFrame
 * indexes the frame lists that Show fills. Play then runs as a routine beside OnFrame: it times
 * the music, the story and the change of pose, while OnFrame animates whichever pose is set and
 * listens for Escape. Both ways end in GoToLevelSelect.
 */
namespace Zomvara;

/// <summary>
/// The keyboard asks not to be slammed, and shows how it likes to be pressed. Then the levels open. No menu leads here: "--scene scnWarning"
/// does.
/// </summary>
public sealed class WarningScene : ZVBase
{
    private const float VisibleDuration = 2;
    private const string Story = "diaWarning";
    private const float FadeSeconds = 0.5f;
    private const float FramesASecond = 8;
    private const int Rays = 14;

    private static readonly Pose slam = new("Slam", "fist", 146, -72, Color.Rgb(0xEE3350), Color.Rgb(0xA3164F));
    private static readonly Pose tap = new("Tap", "finger", 140, -38, Color.Rgb(0x1FC4A0), Color.Rgb(0x35BDB2));

    /// <summary>Tells for a moment how to leave, after each key.</summary>
    private Text statusText = null!;
    private Image ground = null!;
    private Image rays = null!;
    private Image keyboard = null!;
    private Image hand = null!;
    private Image curtain = null!;
    private IReadOnlyList<Sprite> keyboardFrames = [];
    private IReadOnlyList<Sprite> handFrames = [];
    /// <summary>
    /// Negative infinity makes the time since the last key infinite, so the status text stays
    /// hidden until a first key is pressed.
    /// </summary>
    private double lastTimeAnyKeyDown = double.NegativeInfinity;

    private sealed record Pose(string Keyboard, string Hand, float HandX, float HandY, Color Ground, Color Rays);

    public void Build()
    {
        ground = MenuStage.Block(transform, "Ground", Color.white, 0, 0, MenuStage.Width, MenuStage.Height);
        rays = MenuStage.Picture(transform, "Rays", Sprite.Of(DrawRays()), 0, 0);
        keyboard = MenuStage.Picture(transform, "Slam", Resources.LoadSprite("Menus/warning/Slam/0"), 64, 38);
        hand = MenuStage.Picture(transform, "Hand", Resources.LoadSprite("Menus/warning/fist/0"), 0, 0);
        curtain = MenuStage.Block(transform, "Curtain", Color.black, 0, 0, MenuStage.Width, MenuStage.Height);
        statusText = MenuWords.Make(transform, "Status", 20, 4, MenuStage.Width - 40, Theme.Paper);
        MenuWords.Set(statusText, ZVString.Get("expo.skip"), bold: false);
        Show(slam);
    }

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(Play());
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Engine.Input.GetKeyDown(Key.Escape))
            scnBase.GoToLevelSelect();
        if (ZVInput.anyKeyDown)
            lastTimeAnyKeyDown = Time.time;
        statusText.gameObject.SetActive(Time.time - lastTimeAnyKeyDown < VisibleDuration);
        // Eight frames a second over four steps repeat every half second. Step 3 shows picture 1
        // again, so the order is 0, 1, 2, 1, and both sheets need at least three frames.
        var frame = (int)(Time.time * FramesASecond) % 4;
        // Down and up again.
        var picture = frame == 3 ? 1 : frame;
        keyboard.sprite = keyboardFrames[picture];
        hand.sprite = handFrames[picture];
    }

    /// <summary>
    /// The waits add up to 24.5 seconds: the pose changes after 11.5, the curtain starts to close
    /// at 22.5, and the last wait leaves time for its half-second fade.
    /// </summary>
    private IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(0.5);
        conductor.SetBPM(88);
        conductor.PlaySong("sndTutorial", null);
        curtain.TweenAlpha(0, FadeSeconds);
        yield return Wait.Seconds(2);
        ink.Run(Story, "Slam");
        yield return Wait.Seconds(9);
        Show(tap);
        ink.Run(Story, "Tap");
        yield return Wait.Seconds(11);
        curtain.TweenAlpha(1, FadeSeconds);
        yield return Wait.Seconds(2);
        scnBase.GoToLevelSelect();
    }

    private void Show(Pose pose)
    {
        keyboardFrames = Resources.LoadSheet("Menus/warning/" + pose.Keyboard).frames;
        handFrames = Resources.LoadSheet("Menus/warning/" + pose.Hand).frames;
        ground.color = pose.Ground;
        rays.color = pose.Rays;
        // The size comes from the sprite the hand holds at this moment, so Build gives it one
        // before the first call. HandY is negated: -72 becomes 72.
        hand.rectTransform.Put(TextAnchor.UpperLeft, pose.HandX, -pose.HandY, hand.sprite!.width, hand.sprite.height);
    }

    /// <summary>Rays around the hand, from the middle of the keyboard.</summary>
    private static Texture2D DrawRays()
    {
        const int width = scrVfxControl.CanvasWidth;
        const int height = scrVfxControl.CanvasHeight;
        var picture = new Texture2D(width, height) { name = "Rays" };
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            // Atan2 divided by Tau lies between -0.5 and 0.5, so the product runs from -7 to 7.
            // Adding Rays moves it to 7 through 21, since a negative remainder would always be
            // under 0.5 and fill half the picture. A turn of 9.3 is painted and 9.7 is left empty,
            // which gives 14 rays.
            var turn = MathF.Atan2(y - 70, x - width / 2f) / MathF.Tau * Rays + Rays;
            if (turn % 1 < 0.5f)
                picture.SetPixel(x, y, Color.white);
        }
        return picture;
    }
}
