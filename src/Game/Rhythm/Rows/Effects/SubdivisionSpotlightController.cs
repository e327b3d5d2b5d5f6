using System.Numerics;

namespace Zomvara;

/// <summary>
/// Rays and spotlights around a patient whose cue is divided into parts. Each part that is over switches off its share of them. A camera of
/// their own films them far away from the scene, and the row shows its texture.
/// </summary>
public sealed class SubdivisionSpotlightController : Component
{
    private const int rayCount = 20;
    private const int maxSubdivisions = 8;
    private const float StaySeconds = 1;
    private const float FarAway = 3000;

    /// <summary>How wide a ray is, compared with a spotlight.</summary>
    private const float RayWidth = 1 / 3f;

    /// <summary>One ray or spotlight: its brightness, and the tween that changes it.</summary>
    private sealed class Ray
    {
        public SheetSprite Sprite = null!;
        public float Alpha;
        public Tween? Change;

        public void Fade(float to, float seconds, Ease ease)
        {
            Change?.Kill();
            Change = Tween.To(() => Alpha, v => Alpha = v, to, seconds, new() { ease = ease, target = Sprite });
        }
    }

    /// <summary>Random numbers that are the same in each frame, because they start from the same seed.</summary>
    private struct Dice(int seed)
    {
        private uint state = unchecked((uint)seed * 2654435761 + 1013904223) | 1;

        public float Next()
        {
            state ^= state << 13;
            state ^= state >> 17;
            state ^= state << 5;
            return (state >> 8) / 16777216f;
        }
    }

    public Transform lightsContainer = null!;
    public SheetSprite quad = null!;
    public Camera cam = null!;

    /// <summary>The picture of a spotlight that points to the right. It turns around its left end.</summary>
    public Sprite lightPicture = null!;

    /// <summary>So many pixels of a spotlight's picture are as thick as one unit. With several, its edges stay straight while it turns.</summary>
    public float lightPixels = 1;

    /// <summary>The picture of a ray that points to the right.</summary>
    public Sprite rayPicture = null!;
    public Color[] spotlightColors = [Color.Rgb(0xffc629), Color.Rgb(0xf45aa5), Color.Rgb(0x1fc4a0), Color.Rgb(0x3566ee)];
    public float raysAlpha = 1;
    public float speed = 1;
    public float time;
    public uint currentSubdivID;
    public Entity? parentEntity;
    public int id;
    public int currentSubdivCount;
    public float timeOfLastSubdivision = float.NegativeInfinity;
    public bool subdivIsOngoing;
    private Ray[] rays = [];
    private Ray[] spotlights = [];
    private RenderTexture? picture;

    /// <summary>The rays end at the edge of the camera's texture.</summary>
    private float reach => quad.size.X / 2;

    private static bool IsScrubbing => scrConductor.instance.isScrubbing;

    public void Init(Entity? parentEntity = null, int id = 0)
    {
        this.parentEntity = parentEntity;
        this.id = id;
        rays = MakeLights(rayCount, "Ray", rayPicture);
        spotlights = MakeLights(maxSubdivisions, "Spotlight", lightPicture);
        lightsContainer.position = new Vector3(id * FarAway, FarAway, 0);
        SetOn(false);
    }

    public static uint BarAndBeatIndex(int bar, float beat) => unchecked((uint)(int)((bar * 1000 + beat) * 100));

    public void DoSubdiv(int bar, float beat, int count)
    {
        if (IsScrubbing || count < 1)
            return;
        currentSubdivCount = count;
        currentSubdivID = BarAndBeatIndex(bar, beat);
        foreach (var ray in rays)
            ray.Fade(1, 0.5f, Ease.OutBack);
        subdivIsOngoing = true;
        for (var i = 0; i < spotlights.Length; i++)
        {
            var spotlight = spotlights[i];
            spotlight.Change?.Kill();
            spotlight.Alpha = 0;
            if (count is >= 2 and <= maxSubdivisions && i < count)
                spotlight.Fade(1, 0.5f, Ease.OutBack);
        }
    }

    public void AdvanceSubdiv(int bar, float beat, int index)
    {
        if (!IsScrubbing && BarAndBeatIndex(bar, beat) == currentSubdivID)
            AdvanceSubdiv(index);
    }

    /// <summary>Switches off the rays that belong to one part of the cue.</summary>
    public void AdvanceSubdiv(int index)
    {
        if (currentSubdivCount < 1)
            return;
        var share = rayCount / (float)currentSubdivCount;
        for (var b = share * index; b < share * (index + 1) && b < rayCount; b++)
            rays[(int)b].Fade(0, 0.2f, Ease.Linear);
        if (currentSubdivCount <= maxSubdivisions && index < spotlights.Length)
            spotlights[index].Fade(0, 0.2f, Ease.OutSine);
        if (index < currentSubdivCount - 1)
            return;
        subdivIsOngoing = false;
        timeOfLastSubdivision = (float)Time.time;
    }

    public void Kill()
    {
        for (var i = 0; i < currentSubdivCount; i++)
            AdvanceSubdiv(i);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var on = subdivIsOngoing || Time.time - timeOfLastSubdivision <= StaySeconds;
        SetOn(on);
        if (!on)
            return;
        time += Time.deltaTime * speed;
        PlaceRays();
        PlaceSpotlights();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        picture?.Release();
    }

    private void SetOn(bool on)
    {
        quad.visible = on;
        cam.enabled = on;
        lightsContainer.gameObject.SetActive(on);
        if (!on || picture is not null)
            return;
        var (width, height) = ((int)MathF.Round(quad.size.X), (int)MathF.Round(quad.size.Y));
        picture = new RenderTexture(width, height, 16);
        cam.target = picture;
        cam.orthographicSize = height / 2f;
        quad.sprite = Sprite.Of(picture);
    }

    /// <summary>Lets each ray flash again and again, each time with another length and direction.</summary>
    private void PlaceRays()
    {
        var phases = new Dice(id);
        for (var i = 0; i < rays.Length; i++)
        {
            var age = time * 0.75f + phases.Next();
            var life = age - MathF.Floor(age);
            var dice = new Dice(i + 65536 * (int)MathF.Floor(age));
            var ray = rays[i];
            ray.Sprite.color = spotlightColors[(int)(dice.Next() * spotlightColors.Length)]
                .WithAlpha(MathF.Min(MathF.Sin(life * MathF.PI) * raysAlpha, 1));
            ray.Sprite.Rotate2D(life / 360 + dice.Next() * 360);
            var length = (0.75f + 0.35f * dice.Next()) * ray.Alpha * MathF.Sqrt(life);
            ray.Sprite.ScaleXY(length * reach / rayPicture.width, RayWidth * (0.75f + 0.25f * dice.Next()) * (1 - life));
        }
    }

    private void PlaceSpotlights()
    {
        if (currentSubdivCount is < 1 or > maxSubdivisions)
            return;
        var dice = new Dice((int)(float)(currentSubdivID + 1000 * (uint)id));
        var turn = 60 + 80 * dice.Next();
        if (dice.Next() < 0.5f)
            turn = -turn;
        var color = spotlightColors[(currentSubdivCount - 1) % spotlightColors.Length];
        for (var i = 0; i < currentSubdivCount; i++)
        {
            spotlights[i].Sprite.Rotate2D(turn * time + 360f / currentSubdivCount * i);
            spotlights[i].Sprite.color = color;
            spotlights[i].Sprite.ScaleXY(reach / lightPicture.width, spotlights[i].Alpha / lightPixels);
        }
    }

    private Ray[] MakeLights(int count, string name, Sprite picture)
    {
        var lights = new Ray[count];
        for (var i = 0; i < count; i++)
        {
            var sprite = new GameObject(name + i, lightsContainer).AddComponent<SheetSprite>();
            sprite.sprite = picture;
            sprite.ScaleXY(0, 0);
            lights[i] = new Ray { Sprite = sprite };
        }
        return lights;
    }
}
