/*
 * Shows a room's answers to beats and hits. BeatboxPulsed drives the count text and the light
 * strip, and MakeShockwave replays a pooled heat wave and, in colourful mode, a ring that turns
 * the hue when it is done. Two handlers on hits shake the camera and reward players who press
 * together. The switches decide which of these appear. Most helper objects are made when first
 * needed and then reused, but MakeShockwavePool has to run before heat waves can show.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>What a room does on beats and hits: numbers over the boxes, a strip of light, a jolt, waves of heat.</summary>
public sealed class RoomHits(ZVRoom room) : ZVClass
{
    private const int ShockwaveCount = 10;
    private const int WidestSlice = 106;
    private const int BoxSlice = 24;
    private const float CountRise = 20;
    private const float CountRiseSeconds = 0.5f;
    private const float BeforeTheHeart = 10;
    private const float SyncSeconds = 0.05f;
    private const int SyncLeft = 64;
    private const float SyncHeal = -0.3f;
    private const float RingReach = 800;
    private const float HueStep = 0.28f;
    private const int RingOrder = 195;
    private static readonly Color syncGreen = Color.Rgb(0x31dd10);

    /// <summary>Words stand so far over the box or press that they speak of.</summary>
    public const float CountHeight = 35;

    /// <summary>Nothing, then what stands over each box and over the press.</summary>
    public string[] CustomTextAboveBeatboxes = ["", "1", "2", "3", "4", "5", "6", "7"];
    public ZVLightStrip? lightStrip;
    public scrExecuteOnHit? fxShakeOnHit;

    private readonly List<HeatwaveEffect> mShockwaves = [];
    private bool mShowTextAboveBeatboxes;
    private bool mBeatboxWithLightStrip;
    private bool mSyncTextEnabled;
    private bool _inverseShockwave;
    private scrExecuteOnHit? syncTextEOH;
    private MeshRenderer? ring;
    private int lastNumberPulsed;
    private CountText? mCountText;

    /// <summary>The dark ground without which nobody could read the green word.</summary>
    private MeshRenderer? syncGround;

    public bool showTextAboveBeatboxes
    {
        set => mShowTextAboveBeatboxes = value;
    }

    /// <summary>One for all rooms of the scene.</summary>
    public CountText countText =>
        mCountText.Exists() ? mCountText : mCountText = ZVBase.CreateIfNotFound("CountText").GetOrAddComponent<CountText>();

    /// <summary>The colours after the rings of shockwaves. The effect "HueShift" has a filter of its own.</summary>
    private Filter TurnedHue => room.zvCamera.GetFilter("HueShift", "Shockwaves");

    /// <summary>Everything but the box that pulses lies in the dark.</summary>
    public bool beatboxVerticalStrip
    {
        get => mBeatboxWithLightStrip;
        set
        {
            mBeatboxWithLightStrip = value;
            if (value && lightStrip is null)
                LoadLightStrip();
            // Hidden and kept, so switching it on again needs no new strip.
            if (!value)
                lightStrip?.Hide();
        }
    }

    /// <summary>Two players who hit together are told so, and both get a little better.</summary>
    public bool enableSyncText
    {
        set
        {
            // With one player the switch has no effect, and the flag stays false.
            if (!GC.twoPlayerMode)
                return;
            mSyncTextEnabled = value;
            // One handler is made and kept. Later calls just turn it on or off.
            syncTextEOH ??= scrExecuteOnHit.Add(OnSyncHit, HitType.Hit, persistent: true, overwrite: false);
            syncTextEOH.enabled = value;
        }
    }

    /// <summary>A ring runs out with each shockwave and turns the room's colours on.</summary>
    public bool colorfulShockwaves
    {
        get => _inverseShockwave;
        set
        {
            _inverseShockwave = value;
            if (value)
                return;
            TurnedHue.enabled = false;
            if (ring is null)
                return;
            // The ring's tween has the ring as its target. Left running, its end would enable the
            // hue filter again.
            Tweens.Kill(ring);
            ring.gameObject.SetActive(false);
        }
    }

    /// <summary>Shows the number of a box, from 1 to 7, or a text of its own.</summary>
    public void BeatboxPulsed(Vector3 position, int number, string customText = "", float duration = 0.5f, bool hangsBelow = false)
    {
        // The last entry stands for the press, index 7 with the eight default texts. An array of
        // another length moves it.
        var isPress = number == CustomTextAboveBeatboxes.Length - 1;
        // The same number twice in a row is shown once, and the press leaves its place to the sync
        // words while those are enabled.
        if (mShowTextAboveBeatboxes && number != lastNumberPulsed && !(isPress && mSyncTextEnabled))
        {
            // A text given by the caller wins over the array, and a number outside the array gives
            // an empty text instead of an exception.
            var text = customText != "" ? customText : CustomTextAboveBeatboxes.ElementAtOrDefault(number) ?? "";
            var from = position with { Y = position.Y + CountHeight };
            countText.Show(text, isPress, from, CountRise, CountRiseSeconds, duration, hangsBelow);
            lastNumberPulsed = number;
        }
        // Doesn't depend on the checks above, so the strip also answers a repeated number.
        if (mBeatboxWithLightStrip)
            lightStrip?.Show(position.X, isPress ? WidestSlice : BoxSlice);
    }

    public void LoadLightStrip()
    {
        lightStrip ??= ZVLightStrip.Template.Make<ZVLightStrip>(gm.parentContainer);
        // Runs for an existing strip too, which is then placed at this room and hidden again.
        lightStrip.transform.localPosition = new Vector3(room.index * ZVRoom.RoomsXOffset, scrVfxControl.ZVHeight / 2, 0);
        lightStrip.Hide();
    }

    /// <summary>Every hit jolts the room's camera.</summary>
    public void SetShakeIntensityOnHit(int count, int amount)
    {
        // Added once with an empty action. The next line swaps the action, so a new intensity
        // doesn't pile up a second shake.
        fxShakeOnHit ??= scrExecuteOnHit.Add(static () => { }, HitType.Hit, persistent: true, overwrite: false);
        fxShakeOnHit.action = () => ZVUtils.Shake(room.camera, count, amount);
    }

    public void SetShakeIntensityDefault(shakeIntensityPreset preset)
    {
        if (preset == shakeIntensityPreset.OneshotLarge)
            SetShakeIntensityOnHit(10, 5);
        else
            SetShakeIntensityOnHit(3, 2);
    }

    /// <summary>A ring of hot air before the row's heart.</summary>
    public void MakeShockwave(Vector3 position, RowEntity rowEnt)
    {
        if (!Vfx.hiResShockwaves)
            return;
        // The vector is a copy, so the caller's stays as it was. The ring below uses this depth
        // too.
        position.Z = rowEnt.heart.transform.position.Z - BeforeTheHeart;
        // If all ten are still running, this shockwave gets no heat wave, but the ring can still
        // run.
        if (mShockwaves.Find(static s => s.dead) is { } free)
        {
            var level = game.currentLevel;
            free.transform.position = position;
            free.durationMultiplier = level.shockwaveDurationMultiplier;
            free.distortionMultiplier = level.shockwaveDistortionMultiplier;
            free.sizeMultiplier = level.shockwaveSizeMultiplier;
            free.Explode();
        }
        if (colorfulShockwaves)
            RunRing(position);
    }

    private void RunRing(Vector3 place)
    {
        ring ??= MakeRing();
        // There is one ring, so a new shockwave starts it afresh, and the hue turns when a ring
        // has run to its end.
        Tweens.Kill(ring);
        ring.gameObject.SetActive(true);
        ring.transform.position = place with { X = MathF.Round(place.X), Y = MathF.Round(place.Y) };
        // The radius grows from 0 to 400 within a second, and so reaches the edge of the square of
        // 800 units.
        var material = ring.material!;
        Tween.To(
            () => 0,
            v => material.SetFloat("_Radius", v),
            RingReach / 2,
            1,
            new()
            {
                ease = Ease.Linear,
                target = ring,
                onComplete = () =>
                {
                    ring.gameObject.SetActive(false);
                    TurnedHue.enabled = true;
                    // Wraps round at 1: after 0.84 comes 1.12 % 1 = 0.12.
                    TurnedHue["_Hue"] = (TurnedHue["_Hue"] + HueStep) % 1;
                },
            }
        );
    }

    private static MeshRenderer MakeRing()
    {
        var ring = new GameObject("InverseShockwave", gm.parentContainer)
        {
            transform = { localScale = new Vector3(RingReach) },
        }.AddComponent<MeshRenderer>();
        var material = new Material("HueRing");
        // The same step that the filter takes once the ring has run out.
        material.SetFloat("_Hue", HueStep);
        material.SetFloat("_Size", RingReach);
        ring.mesh = Mesh.square;
        ring.material = material;
        ring.color = RowTones.Paper;
        ring.sortingLayer = SortingLayer.Foreground;
        ring.sortingOrder = RingOrder;
        return ring;
    }

    private void OnSyncHit()
    {
        // The first hit finds no time left and just opens a window of 0.05 seconds. A hit that
        // comes before it has run out counts as together.
        if (game.syncHitRemainingTime > 0)
        {
            var (x, y, count) = (0f, 0f, 0);
            foreach (var row in game.rows)
            {
                if (row.ent is not { } drawn)
                    continue;
                var press = drawn.hitstripCenter.position;
                x += press.X;
                y = MathF.Max(y, press.Y);
                count += 1;
            }
            // Beside the words over the presses
            ShowSyncText(new Vector3(x / Math.Max(1, count) - SyncLeft, y + CountHeight, 0));
            game.OnMistakeOrHeal(weight: SyncHeal, removeMistakes: true, currentPlayer: ZVPlayer.BOTH);
        }
        game.syncHitRemainingTime = SyncSeconds;
    }

    private void ShowSyncText(Vector3 at)
    {
        if (!game.syncText.Exists())
            game.syncText = TextMesh.Make(gm.parentContainer, "SyncText", ZVString.Get("status.syncHit"), TextAnchor.MiddleCenter);
        var syncText = game.syncText;
        syncText.font = ZVString.GetAppropiateFlashFontForString(syncText.text);
        syncText.sortingOrder = RingOrder;
        syncText.color = syncGreen;
        // Read after the font is set, because the ground is cut to it: 60.2 by 9.5 gives 69 by 12.
        var size = syncText.size;
        if (!syncGround.Exists())
        {
            syncGround = new GameObject("Ground", syncText.transform).AddComponent<MeshRenderer>();
            syncGround.mesh = Mesh.square;
            syncGround.sortingOrder = RingOrder - 1;
        }
        syncGround.transform.localScale = new Vector3(MathF.Ceiling(size.X) + 8, MathF.Ceiling(size.Y) + 2, 1);
        // The last fade left the ground at alpha 0, so its colour is set anew, as the text's is
        // above.
        syncGround.color = RowTones.Ink;
        // Ground, text and the text's transform are separate targets. A fade or rise left over
        // from the last hit would work against the new one.
        Tweens.Kill(syncGround);
        Tweens.Kill(syncText);
        Tweens.Kill(syncText.transform);
        syncText.transform.position = at;
        syncText.transform.TweenLocalY(syncText.transform.y + CountRise, CountRiseSeconds, new() { snap = true });
        syncText.TweenAlpha(0, CountRiseSeconds);
        Tween.To(
            () => syncGround.color.a,
            a => syncGround.color = syncGround.color.WithAlpha(a),
            0,
            CountRiseSeconds,
            new() { target = syncGround }
        );
    }

    /// <summary>Shockwaves come one after the other, so a few are made ahead.</summary>
    public void MakeShockwavePool()
    {
        // Each call adds ten more to the list, so one call is enough.
        var pool = ZVBase.CreateIfNotFound("Shockwaves").transform;
        for (var i = 0; i < ShockwaveCount; i++)
            mShockwaves.Add(HeatwaveEffect.Template.Make<HeatwaveEffect>(pool));
    }
}
