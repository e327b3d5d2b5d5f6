/*
 * Connects named calls in an ink story to the running game. BindTo registers the handlers in
 * groups on one story, and later the story itself calls them by name while it is being read.
 * Handlers for the panel change the ZVInk given to the constructor, while those for screen, music,
 * ward and level look up the current global objects at the moment of the call. Ward work goes
 * through InWard or ChangeAmbiences, and level methods named by text go through CallLevel. The
 * names in quotes are the contract with the stories, so renaming one here breaks the stories that
 * use it.
 */
using System.Globalization;
using Zomvara.Ink;

namespace Zomvara;

/// <summary>The functions that stories can call. Each story gets all of them as soon as it is made.</summary>
public sealed partial class StoryFunctions(ZVInk ink)
{
    /// <summary>
    /// Flash, darkening, lightening and both fades share this length, so a change shifts the timing
    /// of them all.
    /// </summary>
    private const float CoverSeconds = 0.5f;
    private const float DarkAlpha = 0.7f;

    private static scrVfxControl Vfx => ZVBase.Vfx;
    /// <summary>
    /// Null unless the current scene implements IStoryWard. It is read anew at each call, so a
    /// story bound in one scene doesn't keep hold of an old ward.
    /// </summary>
    private static IStoryWard? Ward => scnBase.instance as IStoryWard;
    private static LevelBase? Level => ZVBase.game.Exists() ? ZVBase.game.currentLevel : null;

    public void BindTo(Story story)
    {
        BindScreen(story);
        BindSound(story);
        BindObjects(story);
        BindPanel(story);
        BindMoments(story);
    }

    private static void BindScreen(Story story)
    {
        story.BindExternalFunction("flash", static () => Vfx.Flash(scrVfxControl.TopCameraIndex, CoverSeconds, 1));
        story.BindExternalFunction("shakeCam", ShakeCamera);
        story.BindExternalFunction("darkenBackgrounds", static () => Vfx.DarkenBackgrounds(0, CoverSeconds, DarkAlpha));
        story.BindExternalFunction("lightenBackgrounds", static () => Vfx.LightenBackgrounds(0, CoverSeconds));
        story.BindExternalFunction("fadeOut", static () => Vfx.FadeOut(CoverSeconds, scrVfxControl.TopCameraIndex));
        story.BindExternalFunction("fadeIn", static () => Vfx.FadeIn(CoverSeconds, scrVfxControl.TopCameraIndex));
    }

    private void BindSound(Story story)
    {
        story.BindExternalFunction<string, float>("playSound", PlaySound);
        // The story passes a fourth argument, which has to stay in the signature although it is
        // ignored.
        story.BindExternalFunction<string, int, float, bool>("playMusic", static (name, beats, bpm, _) => PlayMusic(name, beats, bpm));
        story.BindExternalFunction<float>("stopMusic", StopMusic);
        story.BindExternalFunction("restartLevelSelectMusic", static () => InWard("restartLevelSelectMusic", static w => w.RestartMusic()));
        story.BindExternalFunction<float>(
            "startAmbiences",
            static s => ChangeAmbiences("StartAmbiences", s, static (w, t) => w.StartAmbiences(t))
        );
        story.BindExternalFunction<float>(
            "stopAmbiences",
            static s => ChangeAmbiences("StopAmbiences", s, static (w, t) => w.StopAmbiences(t))
        );
    }

    private void BindPanel(Story story)
    {
        story.BindExternalFunction("setWordByWord", () => ink.isWordByWord = true);
        story.BindExternalFunction<float>("wait", ink.WaitBeforeLine);
        BindGeneral(
            story,
            "setColor",
            a =>
            {
                // Three or four arguments are accepted, which is why this goes through
                // BindGeneral. With (1, 0.5, 0) the alpha becomes 1. A missing colour part counts
                // as 0.
                ink.colorToShow = new Color(To<float>(a, 0), To<float>(a, 1), To<float>(a, 2), a.Length > 3 ? To<float>(a, 3) : 1);
                return null;
            }
        );
        story.BindExternalFunction<float, string>("setSpeed", ink.SetSpeed);
        story.BindExternalFunction<float>("hidePanel", ink.HideTemporarily);
        story.BindExternalFunction("waitForAnimations", () => ink.shouldWait = true);
        // Only "top", in whatever case, gives the upper side. Any other word, a misspelt one
        // included, gives the lower side.
        story.BindExternalFunction<string>(
            "setPanelSide",
            side => ink.SetPanelSide(side.Equals("Top", StringComparison.OrdinalIgnoreCase) ? PanelSide.Top : PanelSide.Bottom)
        );
        story.BindExternalFunction<string>("setDialogueType", ink.SetType);
        story.BindExternalFunction<string>("changeWindowToNotification", ink.ChangeToNotification);
        story.BindExternalFunction("changeWindowToDialogue", () => ink.isNotification = false);
        story.BindExternalFunction("forceNarrateSpeakerName", () => ink.lastNarrationChar = "");
        story.BindExternalFunction<string>("setAlignment", name => ink.textAlignment = ZVUtils.ParseEnum(name, TextAnchor.UpperLeft));
    }

    private void BindMoments(Story story)
    {
        BindGeneral(
            story,
            "runEvent",
            static a =>
            {
                // A number is accepted as a tag too: 5 becomes "5".
                RunLevelEvent(To<string>(a, 0));
                return null;
            }
        );
        story.BindExternalFunction<string>("runLevelMethod", static name => CallLevel(name));
        story.BindExternalFunction<string>("readNarration", static id => Level?.NarrateDescription(id));
        story.BindExternalFunction("liftSheet", static () => InWard("liftSheet", static w => w.LiftSheet()));
        story.BindExternalFunction(
            "moveVuzuzToVendingMachine",
            static () => InWard("moveVuzuzToVendingMachine", static w => w.MoveVuzuzToVendingMachine())
        );
        story.BindExternalFunction(
            "doAthleteWardTransition",
            static () => InWard("doAthleteWardTransition", static w => w.DoAthleteWardTransition())
        );
        story.BindExternalFunction("doAct5Intro", static () => InWard("doAct5Intro", static w => w.DoAct5Intro()));
        story.BindExternalFunction("goToAlarmClock", static () => InWard("goToAlarmClock", static w => w.GoToAlarmClock()));
        story.BindExternalFunction("endCutscene", ink.EndCutscene);
        story.BindExternalFunction<string>(
            "doIntimateCutsceneEvent1",
            () =>
            {
                // The routine only starts here, so the story reads on while the events are still
                // to come.
                ink.StartRoutine(RunIntimateEvents());
                return "";
            }
        );
    }

    /// <summary>
    /// Binds a function that reads its arguments itself. It runs once, when the story really comes to it: if it ran while the story looks
    /// ahead, a movement would be made twice.
    /// </summary>
    private static void BindGeneral(Story story, string name, Func<object?[], object?> function) =>
        story.BindGeneralFunction(name, function, isSafeToLookAhead: false);

    /// <summary>Reads an argument of a function that takes whatever the story gives.</summary>
    private static T To<T>(object?[] arguments, int index)
    {
        // An argument that the story left out is treated like null: it gets the default below
        // without a warning.
        var value = index < arguments.Length ? arguments[index] : null;
        // The order of the cases matters. A value of the right type passes unchanged, and text is
        // refused before the IConvertible case, since string is IConvertible too and "abc" would
        // throw there. An int 1 read as float becomes 1.0, and 0.5 read as string becomes "0.5"
        // whatever the player's locale.
        object? converted = value switch
        {
            T => value,
            null => null,
            _ when typeof(T) == typeof(string) => Convert.ToString(value, CultureInfo.InvariantCulture),
            string => null,
            // Rounds halves to the even number
            IConvertible number => Convert.ChangeType(number, typeof(T), CultureInfo.InvariantCulture),
            _ => null,
        };
        if (converted is T result)
            return result;
        if (value is not null)
            Log.Warning($"Failed to cast {value.GetType().Name} to {typeof(T).Name}");
        // Callers that ask for a string never get null; numbers fall back to 0.
        return typeof(T) == typeof(string) ? (T)(object)"" : default!;
    }

    private static void InWard(string function, Action<IStoryWard> act)
    {
        // Elsewhere the call is only logged, and the story goes on.
        if (Ward is { } ward)
            act(ward);
        else
            Log.Warning($"[ZVInk] {function} works only where levels are chosen");
    }

    private static void ShakeCamera()
    {
        // The ward has its own shake. In a level, nothing shakes while the conductor is scrubbing,
        // and without ward or level the call does nothing.
        if (Ward is { } ward)
            ward.ShakeCamera();
        else if (Level is not null && !ZVBase.conductor.isScrubbing)
            Vfx.ShakeCam(20, 5, scrVfxControl.TopCameraIndex);
    }

    private void PlaySound(string name, float volume)
    {
        // The editor's tutorial mutes only this function; playMusic has no such check.
        if (!ink.isEditorTutorial)
            ZVBase.PlaySound(name, volume, ZVUtils.GetMixerGroup(MixerPath.LevelCutscene));
    }

    private static void PlayMusic(string name, int crotchetsInBar, float bpm)
    {
        var conductor = ZVBase.conductor;
        // The old song stops before bar length and tempo change, and both are set before the new
        // one starts. The next bar is counted from the present audio position plus latency, not
        // from the old song's bars.
        conductor.StopSong();
        conductor.crotchetsPerBar = crotchetsInBar;
        conductor.SetBPM(bpm);
        conductor.startOfNextBar = conductor.audioPos + scrConductor.latency;
        conductor.PlaySong(name, ZVUtils.GetMixerGroup("OtherMusic"));
    }

    private static void StopMusic(float fadeDuration)
    {
        // This step exists only in the ward; the conductor's song is stopped everywhere.
        Ward?.CancelSongCall();
        ZVBase.conductor.StopSong(fadeDuration);
    }

    private static void ChangeAmbiences(string method, float seconds, Action<IStoryWard, float> inWard)
    {
        // Outside the ward, the text in method must match a method of the level's class, with its
        // capital letter, unlike the name that the story uses.
        if (Ward is { } ward)
            inWard(ward, seconds);
        else
            CallLevel(method, seconds);
    }

    /// <summary>Runs the level's events that carry the tag.</summary>
    private static void RunLevelEvent(string tag) =>
        Level?.RunEventsWithTag(tag, -1, runPreEvent: false, legacy: false, TaggedEventType.All, chooseOneRandomly: false);

    /// <summary>Calls what level files may call too, and nothing else: a story may come from a stranger.</summary>
    private static void CallLevel(string name, params object[] arguments)
    {
        // Without a level this ends silently; the warning below is only for a level that lacks the
        // method.
        if (Level is not { } level)
            return;
        // A member that is found but isn't a method is also refused with the warning.
        if (LevelCalls.Find(level.GetType(), name) is { isMethod: true } method)
            method.Call(level, arguments);
        else
            Log.Warning($"CallCustomMethod: Method {name} doesn't exist");
    }

    /// <summary>Eight events, one after another, in the scene after the second patient.</summary>
    private static IEnumerator<Wait> RunIntimateEvents()
    {
        // Both ends count, so the tags run from act1cutevent3 to act1cutevent10. The wait comes
        // before each event: the first runs after about 0.6 seconds, the last after about 4.8. The
        // level is looked up again each time, so events left over when it is gone do nothing.
        for (var i = 3; i <= 10; i++)
        {
            yield return Wait.Seconds(0.6);
            RunLevelEvent("act1cutevent" + i);
        }
    }
}
