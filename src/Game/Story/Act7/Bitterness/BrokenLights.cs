/*
 * Runs Step from an update driver between Start and Stop. Step counts down, draws a light and
 * starts its chain of tweens: flicker on, wait, flicker out, free the index. A flag in inUse is
 * set when a chain begins and cleared when it ends, or by Stop for all lights at once.
 */
namespace Zomvara;

/// <summary>Zadi's lights with a loose contact: every few seconds another one comes on, flickering, and goes out again.</summary>
public sealed class BrokenLights(ZVHoodieBoyWard ward) : ZVClass
{
    private const int MostDraws = 1002;

    private readonly bool[] inUse = new bool[ZVHoodieBoyWard.lightsNumber];
    private scrExecuteOnUpdate? driver;
    private float secondsUntilNext;

    public void Start()
    {
        // A second Start replaces the driver; with two of them the countdown would run at double
        // speed.
        driver?.Remove();
        driver = scrExecuteOnUpdate.Add(Step);
    }

    public void Stop()
    {
        driver?.Remove();
        driver = null;
        // This ends the lights that still flicker.
        ward.ToggleAllLights(on: false);
        Array.Clear(inUse);
    }

    private void Step()
    {
        secondsUntilNext -= Time.deltaTime;
        if (secondsUntilNext > 0)
            return;
        Flicker(Draw());
        secondsUntilNext = RXRandom.Range(0.5f, 4);
    }

    private int Draw()
    {
        var index = 0;
        // The limit ends the search when all lights are in use. The last index drawn is then
        // returned although it is taken, and Flicker starts that light over.
        for (var draws = 0; draws < MostDraws; draws++)
        {
            index = RXRandom.Range(0, inUse.Length);
            if (!inUse[index])
                return index;
        }
        Log.Info("Loop broke >:(");
        return index;
    }

    private void Flicker(int index)
    {
        inUse[index] = true;
        var light = ward.lights[index].GetComponent<SheetSprite>()!;
        Tweens.Kill(light);
        light.gameObject.SetActive(true);
        light.color = light.color.WithAlpha(0);
        // Both flickers share this length, so with the pause a light stays in use from 0.33 + 1 +
        // 0.33 = 1.66 to about 3.32 seconds.
        var seconds = RXRandom.Range(0.33f, 0.66f);
        // An odd number of flashes ends with the new value.
        var flashes = 2 * RXRandom.Range(3, 6) + 1;
        var ease = game.reducedFlash ? Ease.Linear : Ease.Flash;
        light.TweenAlpha(
            1,
            seconds,
            new()
            {
                ease = ease,
                overshoot = flashes,
                onComplete = GoOut,
            }
        );

        void GoOut() =>
            light.TweenAlpha(
                0,
                seconds,
                new()
                {
                    ease = ease,
                    overshoot = flashes,
                    delay = RXRandom.Range(1f, 2),
                    onComplete = () =>
                    {
                        light.gameObject.SetActive(false);
                        inUse[index] = false;
                    },
                }
            );
    }
}
