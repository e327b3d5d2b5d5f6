/*
 * Takes pulses, hits and heart bursts from callers and turns them into effects placed by this
 * room's index, camera and settings. BeatboxPulsed drives both the text over the boxes and the
 * light strip, each behind its own switch. The strip and the hit hook are made on first need and
 * reused. Shockwaves come from a pool that MakeShockwavePool must fill first, since MakeShockwave
 * only reuses waves and makes none.
 */
using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

// What a room does on beats and hits: numbers over the boxes, a strip of light, a jolt, waves of heat.
public sealed partial class ZVRoom
{
    /// <summary>
    /// At most this many waves run at once in a room; while none is dead, a further one is dropped.
    /// </summary>
    private const int ShockwaveCount = 10;
    private const int WidestSlice = 106, BoxSlice = 24;
    private const float CountHeight = 35, CountRise = 20, CountRiseSeconds = 0.5f;
    private const float BeforeTheHeart = 10;

    /// <summary>Nothing, then what stands over each box and over the press.</summary>
    public string[] CustomTextAboveBeatboxes = ["", "1", "2", "3", "4", "5", "6", "7"];
    public ZVLightStrip? lightStrip;
    public scrExecuteOnHit? fxShakeOnHit;

    private readonly List<HeatwaveEffect> mShockwaves = [];
    private bool mShowTextAboveBeatboxes, mBeatboxWithLightStrip;
    /// <summary>
    /// Starts at 0, so a first pulse with number 0 shows no text.
    /// </summary>
    private int lastNumberPulsed;
    /// <summary>
    /// Tested with Exists() at each use, so a text object that is gone is replaced.
    /// </summary>
    private CountText? mCountText;

    public bool showTextAboveBeatboxes { set => mShowTextAboveBeatboxes = value; }

    /// <summary>One for all rooms of the scene.</summary>
    public CountText countText => mCountText.Exists() ? mCountText : mCountText = CreateIfNotFound("CountText").GetOrAddComponent<CountText>();

    /// <summary>Everything but the box that pulses lies in the dark.</summary>
    public bool beatboxVerticalStrip
    {
        get => mBeatboxWithLightStrip;
        set
        {
            mBeatboxWithLightStrip = value;
            // The new strip stays hidden until the next pulse. Switching off only hides it, so
            // switching on again reuses it.
            if (value && lightStrip is null) LoadLightStrip();
            if (!value) lightStrip?.Hide();
        }
    }

    /// <summary>Shows the number of a box, from 1 to 7, or a text of its own.</summary>
    public void BeatboxPulsed(Vector3 position, int number, string customText = "", float duration = 0.5f)
    {
        // The same number twice in a row shows its text once, even with another custom text.
        if (mShowTextAboveBeatboxes && number != lastNumberPulsed)
        {
            // The cast turns a negative number into a huge one, so one test covers both ends: with
            // 8 entries, -1 and 8 both give an empty text.
            var text = customText != "" ? customText : (uint)number < CustomTextAboveBeatboxes.Length ? CustomTextAboveBeatboxes[number] : "";
            var from = position with { Y = position.Y + CountHeight };
            countText.Show(text, number == CustomTextAboveBeatboxes.Length - 1, from, CountRise, CountRiseSeconds, duration);
            lastNumberPulsed = number;
        }
        // The last entry gets the wide slice: with 8 entries, number 7 gives 106 and number 3
        // gives 24. A replaced array of another length moves that number.
        if (mBeatboxWithLightStrip) lightStrip?.Show(position.X, number == CustomTextAboveBeatboxes.Length - 1 ? WidestSlice : BoxSlice);
    }

    public void LoadLightStrip()
    {
        lightStrip = ZVLightStrip.Template.Make<ZVLightStrip>(gm.parentContainer);
        lightStrip.transform.localPosition = new Vector3(index * RoomsXOffset, scrVfxControl.ZVHeight / 2, 0);
        lightStrip.Hide();
    }

    /// <summary>Every hit jolts the room's camera.</summary>
    public void SetShakeIntensityOnHit(int count, int amount)
    {
        // Hooked once with an empty action; later calls only swap the action, so jolts do not add
        // up.
        fxShakeOnHit ??= scrExecuteOnHit.Add(static () => { }, HitType.Hit, persistent: true, overwrite: false);
        fxShakeOnHit.action = () => ZVUtils.Shake(camera, count, amount);
    }

    public void SetShakeIntensityDefault(shakeIntensityPreset preset)
    {
        if (preset == shakeIntensityPreset.OneshotLarge) SetShakeIntensityOnHit(10, 5);
        else SetShakeIntensityOnHit(3, 2);
    }

    public void SetVignette(bool enabled)
    {
        vignette.gameObject.SetActive(enabled);
        if (enabled) SetVignetteAlpha(1);
    }

    public void SetVignetteAlpha(float alpha)
    {
        // Parent, place and layer are set again on every call, so the vignette follows the camera
        // even if something moved it.
        vignette.transform.SetParent(camera.transform, false);
        vignette.transform.localPosition = new Vector3(0, 0, 1.5f);
        vignette.gameObject.layer = ZVLayer.Default;
        vignette.color = vignette.color.WithAlpha(alpha);
    }

    /// <summary>A ring of hot air before the row's heart.</summary>
    public void MakeShockwave(Vector3 position, RowEntity rowEnt)
    {
        if (!Vfx.hiResShockwaves || mShockwaves.Find(static s => s.dead) is not { } free) return;
        var level = game.currentLevel;
        // Only the depth comes from the heart, 10 less than its Z; X and Y are the caller's.
        free.transform.position = position with { Z = rowEnt.heart.transform.position.Z - BeforeTheHeart };
        (free.durationMultiplier, free.distortionMultiplier, free.sizeMultiplier) =
            (level.shockwaveDurationMultiplier, level.shockwaveDistortionMultiplier, level.shockwaveSizeMultiplier);
        free.Explode();
    }

    private void MakeShockwavePool()
    {
        var pool = CreateIfNotFound("Shockwaves").transform;
        for (var i = 0; i < ShockwaveCount; i++) mShockwaves.Add(HeatwaveEffect.Template.Make<HeatwaveEffect>(pool));
    }
}
