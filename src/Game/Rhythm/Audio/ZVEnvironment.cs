/*
 * Switches the ambiences under one container on and off together. OnStart hides the container,
 * collects its ambiences and starts them; if it finds none, it disables the component, and
 * StartAmbiences and StopAmbiences then return at once.
 */
namespace Zomvara;

/// <summary>The background sounds of a place. All sounds under one object start and stop together.</summary>
public class ZVEnvironment : ZVBase
{
    public GameObject? ambientSoundsContainer;
    public ZVAmbienceAudioSource[] ambiences = [];

    private Tween? stopTween;

    public void StartAmbiences(float fadeDuration)
    {
        if (!enabled || !ambientSoundsContainer.Exists())
            return;
        // A stop that is still waiting would switch the container off under the restarted sounds.
        stopTween?.Kill();
        // In a level, background sounds would drown the beats. They only play where nobody has to press.
        var quiet =
            currentSceneName == GC.SceneLevelSelect
            || currentSceneName == GC.SceneGame && game?.currentLevel is { levelType: LevelType.Intro or LevelType.Cutscene };
        if (!quiet)
            return;
        ambientSoundsContainer.SetActive(true);
        foreach (var ambience in ambiences)
        {
            // Restart only marks the listener as out of range. The ambience starts in a later
            // frame of its own, and uses this fade only if it was faded out before.
            ambience.fadeInDuration = fadeDuration;
            ambience.Restart();
        }
    }

    public void StopAmbiences(float duration)
    {
        if (!enabled || !ambientSoundsContainer.Exists())
            return;
        foreach (var ambience in ambiences)
            ambience.FadeOut(duration);
        stopTween?.Kill();
        // Switching the container off at once would cut off the fades.
        stopTween = Tween.Call(duration, () => ambientSoundsContainer.SetActive(false), new() { unscaled = true, target = this });
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!enabled)
            return;
        if (ambientSoundsContainer.Exists())
        {
            ambientSoundsContainer.SetActive(false);
            // The container was just switched off, so a search without inactive objects would find
            // nothing.
            ambiences = [.. ambientSoundsContainer.GetComponentsInChildren<ZVAmbienceAudioSource>(includeInactive: true)];
        }
        if (ambiences.Length > 0)
        {
            StartAmbiences(ZVAmbienceAudioSource.defaultFadeInDuration);
            return;
        }
        enabled = false;
    }
}
