/*
 * Runs Zuda's two buttons, the awake one in the transport bar and a sleeping one in the same
 * place, of which one is visible at a time. Build has to be called with the bar before the first
 * frame. Each frame first settles whether he sleeps, then whether he is petted, and from that and
 * the pressed keys FindFace picks his picture. Clicks on the Zuda of the about panel arrive in
 * OnAdvancedZudaClick, which counts them towards the advanced features.
 */
using System.Numerics;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>
/// Zuda, the alarm clock on the button for autoplay. He presses the keys that he plays, likes to be petted, and falls asleep when nothing happens.
/// </summary>
public sealed class EditorMascot : ZVEditorBase
{
    private const float PetSeconds = 1.5f;
    private const float HeartSeconds = 0.5f;
    private const float BreathSeconds = 3.5f;
    /// <summary>
    /// Compared with a squared distance, so the pointer has to move by more than about 0.003 in a
    /// frame.
    /// </summary>
    private const float StillDistance = 1e-5f;
    private const float WakeSeconds = 1;
    private const int ClicksForAdvancedFeatures = 7;

    private TransportBar bar = null!;
    private Button idle = null!;
    private Vector2 lastMousePosition;
    /// <summary>
    /// Where the idle time is counted from: the start, the key that woke him, or a recent moment of
    /// playing.
    /// </summary>
    private double lastClickTime;
    private float zudaPetTime;
    private float zudaHeartTime;
    private bool zudaBeingPet;
    private int zudaClicks;

    public bool areToolsSleeping { get; private set; }

    internal void Build(TransportBar bar)
    {
        this.bar = bar;
        // He sleeps where his button is otherwise. A click there wakes him, like any other.
        idle = EditorLook.Tool(bar.transform, "autoplaySleep1", 0, 0, static () => { });
        // Takes over the horizontal place of the autoplay button, which therefore has to be placed
        // before this runs.
        idle.rectTransform.Put(TextAnchor.UpperLeft, bar.autoplay.rectTransform.anchoredPosition.X, -2, 17, 18);
        idle.gameObject.SetActive(false);
    }

    /// <summary>He is glad, for example because somebody chose him for a row.</summary>
    public void ShowZudaHeart()
    {
        // While a level plays his face shows the keys, so the wish for a heart is dropped and not
        // kept for later.
        if (editor.isPlaying)
            return;
        zudaHeartTime = HeartSeconds;
        if (debugSettings.Auto)
            LevelEditorPlaySound("sndZudaHappy", MixerPath.LevelEditorZuda);
    }

    /// <summary>Some clicks in a row offer the advanced features, and one switches them off again.</summary>
    public void OnAdvancedZudaClick()
    {
        if (Persistence.GetAdvancedEditorFeatures())
        {
            SetAdvancedFeatures(on: false, "sndZudaDeactivate");
            zudaClicks = 0;
            return;
        }
        // Six clicks only make a sound and the seventh asks. The count stays up after a cancel, so
        // the next click asks again until Tab is pressed anew.
        if (++zudaClicks < ClicksForAdvancedFeatures)
        {
            LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditor);
            return;
        }
        editor.files.Choose(
            ZVString.Get("editor.ConfirmAdvancedFeatures"),
            [ZVString.Get("editor.ok"), ZVString.Get("editor.dialog.cancel")],
            answer =>
            {
                // Answers are numbered like the options above, so 0 is the OK.
                if (answer == 0)
                    SetAdvancedFeatures(on: true, "sndZudaHappy");
            }
        );
    }

    protected override void OnStart()
    {
        base.OnStart();
        lastClickTime = Time.unscaledTime;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Tab opens the panel with his button, so each new press starts the count from zero.
        if (Input.GetKeyDown(Key.Tab))
            zudaClicks = 0;
        FollowIdleTime();
        BePetted();
        bar.autoplay.look = debugSettings.Auto ? Theme.ToolOn : Theme.Tool;
        bar.twoPlayer.look = GC.twoPlayerMode ? Theme.ToolOn : Theme.Tool;
        Show((Image)bar.twoPlayer.words!, GC.twoPlayerMode ? "players2" : "players1");
        if (FindFace() is { } face)
            Show(bar.autoplayIcon, face);
    }

    private static void Show(Image image, string icon) => image.sprite = Resources.LoadSprite("UI/Tools", icon);

    private static void SetAdvancedFeatures(bool on, string sound)
    {
        Persistence.SetAdvancedEditorFeatures(on);
        LevelEditorPlaySound(sound, MixerPath.LevelEditor);
        // Panels show more properties, or fewer.
        model.selection.DeselectAllEventControls(sound: false);
    }

    private void FollowIdleTime()
    {
        var frames = constants.toolsSleepingFrames;
        var now = Time.unscaledTime;
        // Still the state of the frame before, so only a key that finds him asleep counts as
        // waking him.
        if (areToolsSleeping && ZVInput.anyKeyDown)
        {
            lastClickTime = now;
            areToolsSleeping = false;
            Show((Image)idle.words!, frames[2]);
        }
        // Measured before the level that plays sets it back, or else he wouldn't wake up while it plays.
        var idleSeconds = now - lastClickTime;
        // Playing moves the start of the idle time forward about once a second, so he stays awake
        // then and the full waiting time begins anew when the level stops.
        if (editor.isPlaying && idleSeconds > WakeSeconds)
            lastClickTime = now;
        areToolsSleeping = !editor.isPlaying && idleSeconds > constants.timeForToolsToSleep;
        // Frames 0 and 1 take turns, each for half a breath of 3.5 seconds: at 2.0 seconds into
        // it, past 1.75, frame 1 shows. Frame 2 is the waking face, so the list needs at least
        // three.
        if (areToolsSleeping)
            Show((Image)idle.words!, frames[now % BreathSeconds > BreathSeconds / 2 ? 1 : 0]);
        // He needs a moment to wake up.
        var isUp = !areToolsSleeping && (!idle.gameObject.activeSelf || idleSeconds > WakeSeconds);
        // After a waking key the idle time is 0, so the sleeping button stays for one more second
        // with its waking face. Once it is hidden, he counts as up until he falls asleep again.
        idle.gameObject.SetActive(!isUp);
        bar.autoplay.gameObject.SetActive(isUp);
    }

    private void BePetted()
    {
        var hasMoved = Vector2.DistanceSquared(Input.mousePosition, lastMousePosition) > StillDistance;
        // Kept up to date even when he can't be petted, so that a move is measured against the
        // last frame only.
        lastMousePosition = Input.mousePosition;
        if (!debugSettings.Auto || editor.isPlaying || !EventSystem.IsPointedAt(bar.autoplay.gameObject))
        {
            zudaPetTime = 0;
            zudaBeingPet = false;
            return;
        }
        // A pause of the pointer halts the petting time without clearing it; leaving the button
        // clears it. Once he is happy, nothing more happens until the pointer has left, so the
        // sound plays once per petting.
        if (!hasMoved || zudaBeingPet)
            return;
        zudaPetTime += Time.deltaTime;
        if (zudaPetTime < PetSeconds)
            return;
        zudaPetTime = 0;
        zudaBeingPet = true;
        LevelEditorPlaySound("sndZudaHappy", MixerPath.LevelEditorZuda);
    }

    /// <summary>Null keeps the face that he has.</summary>
    private string? FindFace()
    {
        if (zudaBeingPet || !editor.isPlaying && zudaHeartTime > 0)
        {
            // Runs down only here, so a heart cut short by playing shows its remaining time
            // afterwards.
            zudaHeartTime -= Time.unscaledDeltaTime;
            return "autoplayHeart";
        }
        if (!debugSettings.Auto)
            return "autoplayOff";
        // Letters typed into a field may also be playing keys, and he shouldn't press along with
        // them.
        if (editor.userIsEditingAnInputField)
            return null;
        // With one player, either key counts as first and shows both hands. With two, the second
        // player's key alone gives "autoplayP2", and both keys together give "autoplayBoth".
        var first = ZVInput.p1IsPressed || ZVInput.p2IsPressed && !GC.twoPlayerMode;
        var second = GC.twoPlayerMode && ZVInput.p2IsPressed;
        if (first && (second || !GC.twoPlayerMode))
            return "autoplayBoth";
        if (first)
            return "autoplayP1";
        return second ? "autoplayP2" : "autoplay";
    }
}
