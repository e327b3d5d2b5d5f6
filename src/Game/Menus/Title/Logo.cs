/*
 * Plays the title as a short timeline counted in frames. Make builds the pictures, OnCreate calls
 * Rewind if playAtStart is set, and Rewind hides the parts and notes the current frame. From there
 * OnFrame counts: the sun starts at frame 11, both words and their sound at frame 26, and the
 * crowd comes up once the first word has played to its end. OnBeat comes from outside and only
 * swaps the picture of the crowd.
 */
namespace Zomvara;

/// <summary>
/// The game's name. The sun rises, then both words are printed in front of it, and people look over them and nod on the beat.
/// </summary>
public sealed class Logo : ZVBase
{
    public const float Width = 230;
    private const int NotStarted = -1;
    /// <summary>
    /// Both waits are counted in frames from Rewind, while the pictures themselves advance by
    /// seconds. So the waits depend on the frame rate, and the speed of the pictures doesn't.
    /// </summary>
    private const int FramesBeforeMonitor = 11;
    private const int FramesBeforeWords = 26;
    private const float CrowdRise = 34;
    private const float CrowdSeconds = 0.35f;
    public const string Pictures = "Menus/logo/";

    /// <summary>Who looks over the first word.</summary>
    public static readonly Character[] crowdMembers = [Character.Farmer, Character.Vuzuz, Character.Girl];

    /// <summary>
    /// Read once, in OnCreate. If it is false, nothing plays until somebody calls Rewind.
    /// </summary>
    public bool playAtStart = true;
    public bool playSounds = true;

    /// <summary>The sun behind the words.</summary>
    public Animatable monitor = null!;
    public Animatable firstWord = null!;
    public Animatable secondWord = null!;

    // The name is written in Latin letters in Chinese too.
    public Animatable firstWordChinese = null!;
    public Animatable secondWordChinese = null!;
    /// <summary>
    /// Rewind picks these by language. They are null before that, which is why OnFrame returns
    /// early while initialFrame is NotStarted.
    /// </summary>
    public Animatable currentFirstWord = null!;
    public Animatable currentSecondWord = null!;

    /// <summary>The frame in which the animation was started; -1 before that.</summary>
    public int initialFrame = NotStarted;

    private Image crowd = null!;
    /// <summary>
    /// OnBeat reads frame 0 between beats and frame 1 on the beat, so the sheet needs at least two.
    /// </summary>
    private IReadOnlyList<Sprite> crowdFrames = [];

    /// <summary>One picture that plays its frames.</summary>
    public sealed class Animatable(Image image, Sprite[] sprites, float speed, bool loop = false)
    {
        public Image image = image;
        public Sprite[] sprites = sprites;
        public bool loop = loop;

        /// <summary>Frames a second.</summary>
        public float speed = speed;
        public float time;
        public bool playing;

        /// <summary>
        /// At 16 frames a second, a sheet of 8 pictures is over after half a second. The time runs
        /// on past the end, so this stays true until the next rewind.
        /// </summary>
        public bool isOver => !loop && time * speed >= sprites.Length;

        public void Play(bool rewind)
        {
            if (rewind)
                time = 0;
            playing = true;
        }

        public void PlayPause() => playing = !playing;

        public void Update()
        {
            // Without pictures, the index below would come from a division by zero or be -1.
            if (!playing || sprites.Length == 0)
                return;
            image.enabled = true;
            time += Time.unscaledDeltaTime;
            var index = (int)(time * speed);
            // A loop wraps around, anything else stays on its last picture. With 8 pictures, index
            // 9 shows picture 1 in a loop and picture 7 otherwise.
            image.sprite = sprites[loop ? index % sprites.Length : Math.Min(index, sprites.Length - 1)];
        }
    }

    /// <summary>Builds the logo. Its rectangle is 230 units wide, and as high as the screen.</summary>
    public static Logo Make(Transform parent)
    {
        const float SunSpeed = 14;
        const float WordSpeed = 16;
        var logo = RectTransform
            .Make("Logo", parent)
            .Put(TextAnchor.MiddleCenter, 0, 0, Width, MenuStage.Height)
            .gameObject.AddComponent<Logo>();
        logo.monitor = Part("monitor", 26, 6, SunSpeed);
        logo.crowdFrames = Resources.LoadSheet(Pictures + "crowd").frames;
        logo.crowd = MenuStage.Picture(logo.transform, "crowd", logo.crowdFrames[0], 18, 6);
        // Both fields hold the same object, so Rewind may pick either one.
        logo.firstWord = logo.firstWordChinese = Part("firstWord", 8, 48, WordSpeed);
        logo.secondWord = logo.secondWordChinese = Part("secondWord", 2, 108, WordSpeed);
        return logo;

        Animatable Part(string name, float x, float y, float speed)
        {
            var frames = Resources.LoadSheet(Pictures + name).frames;
            return new Animatable(MenuStage.Picture(logo.transform, name, frames[0], x, y), [.. frames], speed);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (playAtStart)
            Rewind();
    }

    public void Rewind()
    {
        initialFrame = Time.frameCount;
        // This hides and stops the parts but leaves their time as it was. Only Play with rewind
        // sets it back to 0.
        foreach (var part in (Animatable[])[monitor, firstWord, secondWord, firstWordChinese, secondWordChinese])
            part.playing = part.image.enabled = false;
        crowd.enabled = false;
        currentFirstWord = ZVString.isChinese ? firstWordChinese : firstWord;
        currentSecondWord = ZVString.isChinese ? secondWordChinese : secondWord;
    }

    public void OnBeat(bool on) => crowd.sprite = crowdFrames[on ? 1 : 0];

    protected override void OnFrame()
    {
        base.OnFrame();
        if (initialFrame == NotStarted)
            return;
        // The parts are updated before the checks below, so one that is started in this frame
        // shows its first picture in the next.
        monitor.Update();
        currentFirstWord.Update();
        currentSecondWord.Update();
        var frame = Time.frameCount - initialFrame;
        if (frame == FramesBeforeMonitor)
            monitor.Play(rewind: true);
        if (frame == FramesBeforeWords)
        {
            if (playSounds)
                PlaySound("sndScribble", 1, ZVUtils.GetMixerGroup("MainMenu"));
            currentFirstWord.Play(rewind: true);
            currentSecondWord.Play(rewind: true);
        }
        // The crowd being visible marks that it has risen, so this happens once after each Rewind.
        // The check of the frame is needed because the first word still has the time of its last
        // run until it plays again, and would count as over.
        if (!crowd.enabled && frame > FramesBeforeWords && currentFirstWord.isOver)
            RaiseCrowd();
    }

    /// <summary>The people come up from behind the first word.</summary>
    private void RaiseCrowd()
    {
        crowd.enabled = true;
        var rest = crowd.rectTransform;
        // A rise that is still running would pull at the same position as the new one.
        Tweens.Kill(rest);
        rest.anchoredY = -6 - CrowdRise;
        rest.TweenAnchoredY(-6, CrowdSeconds, new() { ease = Ease.OutBack, unscaled = true });
    }
}
