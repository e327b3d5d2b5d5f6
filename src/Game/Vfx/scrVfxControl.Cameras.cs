/*
 * Shakes cameras and lays a spotlight, black bars and darker edges over the screen. MakeSpotlight
 * and MakeLetterbox build their objects hidden and must run before the methods that use them. The
 * spotlight moves in two ways: its scale is tweened under its transform, and the share of its
 * texture that shows is tweened under its material, so each has to be killed under its own target.
 * PlaceSpotlight prepares it for both ways of focusing, and SpotlightOpenAllTheWay widens it and
 * then switches it off.
 */
using System.Numerics;

namespace Zomvara;

// Cameras that shake, and what lies over the whole screen: a spotlight, bars above and below, darker edges.
public sealed partial class scrVfxControl
{
    /// <summary>
    /// The spotlight's width when it is wide open, as a multiple of defaultSpotlightWidth:
    /// SpotlightFocusIn starts there and SpotlightOpenAllTheWay ends there.
    /// </summary>
    private const float SpotlightScaleXFactor = 40;
    private const int SpotlightOrder = 100;
    private const int Vibrato = 10;

    /// <summary>Of the darkness around the spotlight, in widths of its light.</summary>
    private const int SpotlightReach = 8;
    private static readonly Color spotlightYellow = new(244 / 255f, 1, 31 / 255f);

    public GameObject letterboxTop = null!;

    public GameObject letterboxBottom = null!;
    /// <summary>
    /// Changes when a slide begins, not when it ends, so a call in the middle of a slide can turn
    /// the bars round.
    /// </summary>
    private bool letterboxIsShown;

    public GameObject spotlight = null!;
    public float defaultSpotlightWidth;
    private Material spotlightMaterial = null!;

    /// <summary>Jolts a camera for so many sixtieths of a second.</summary>
    [LevelCall]
    public void ShakeCam(int jitterCount, int jitterAmount, int room)
    {
        // A jolt that falls due while the conductor scrubs is dropped, not put off.
        if (!conductor.isScrubbing)
            ZVUtils.Shake(GetCamera(room), jitterCount, jitterAmount);
    }

    [LevelCall]
    public void StopShakeCam(int room) => ZVUtils.StopShake(GetCamera(room));

    /// <summary>
    /// Levels get the usual vibrato and a fade-out; code that needs others calls the longer
    /// overload.
    /// </summary>
    [LevelCall]
    public void ShakeCamSmooth(float duration, float strength, int room) =>
        ShakeCamSmooth(duration, strength, room, Vibrato, fadeOut: true);

    [LevelCall]
    public void ShakeCamRotate(float duration, float strength, int room) =>
        ShakeCamRotate(duration, strength, room, Vibrato, fadeOut: true);

    public void ShakeCamSmooth(float duration, float strength, int room, int vibrato, bool fadeOut) =>
        GetCamera(room).ShakeSmoothly(duration, strength, vibrato, fadeOut);

    public void ShakeCamRotate(float duration, float strength, int room, int vibrato, bool fadeOut) =>
        GetCamera(room).ShakeRotation(duration, strength, vibrato, fadeOut);

    /// <summary>Lights a place; -1 is the middle.</summary>
    public void SpotlightFocusIn(
        float x,
        bool animated,
        bool brightMode,
        bool playSound,
        float animDuration,
        float alpha,
        AudioGroup? group
    )
    {
        PlaceSpotlight(x == -1 ? CanvasWidth / 2f : x);
        // When animated, the spotlight starts 40 times as wide and closes in on the default width;
        // otherwise it has that width at once.
        spotlight.transform.localScale = new Vector3(defaultSpotlightWidth * (animated ? SpotlightScaleXFactor : 1), CanvasHeight, 1);
        if (animated)
            spotlight.transform.TweenScale(
                new Vector3(defaultSpotlightWidth, CanvasHeight, 1),
                animDuration,
                new() { ease = Ease.OutQuart }
            );
        if (playSound)
            PlaySound("sndSwitch", 1, group);
        SetSpotLightAlpha(brightMode ? 1 : alpha);
        // In bright mode the darkness is full and alpha tints the light instead: an alpha of 1
        // gives (50 + 0.02) / 255, about 0.2 of yellow. Otherwise the light has no tint and alpha
        // goes to the darkness.
        spotlightMaterial.SetColor("_LightColor", spotlightYellow.WithAlpha(brightMode ? (alpha * 50 + 0.02f) / 255 : 0));
    }

    /// <summary>A thin ray opens to the light's full width.</summary>
    public void SpotlightFocusFromCenter(float spotlightXPos, float alpha, bool playSwitchSound, AudioGroup? group, float vol)
    {
        SetSpotLightAlpha(alpha);
        // Ends the darkened scene that SpotlightInstantOff may have left behind.
        matrixMode = false;
        // Here -1 keeps the spotlight where it stands, while in SpotlightFocusIn it means the
        // middle of the canvas.
        PlaceSpotlight(spotlightXPos == -1 ? spotlight.transform.position.X : spotlightXPos);
        spotlight.transform.localScale = new Vector3(defaultSpotlightWidth, CanvasHeight, 1);
        Tweens.Kill(spotlightMaterial);
        // The getter returns a fixed 200, so each run starts as a thin ray whatever came before.
        // The light takes 1/200 of the width at first and 1/8 at the end, 25 times as much. The
        // material is the target, so the Kill above stops an earlier run.
        Tween.To(() => 200f, Narrow, SpotlightReach, 0.35f, new() { ease = Ease.OutCirc, target = spotlightMaterial });
        if (playSwitchSound)
            PlaySound("sndSwitch", vol, group);
    }

    /// <summary>The light widens until nothing is dark.</summary>
    public void SpotlightOpenAllTheWay(float duration, bool playSwitchSound, AudioGroup? group)
    {
        // The sound comes before the check, so it is heard even when no spotlight is lit.
        if (playSwitchSound)
            PlaySound("sndSpotlightSweep", 1, group);
        if (!spotlight.activeSelf)
            return;
        Tweens.Kill(spotlight.transform);
        // A focus that was still closing in is cut off above, and the opening starts from the
        // default width, not from where that focus had got to.
        spotlight.transform.localScale = new Vector3(defaultSpotlightWidth, CanvasHeight, 1);
        spotlight.transform.TweenScale(
            new Vector3(defaultSpotlightWidth * SpotlightScaleXFactor, CanvasHeight, 1),
            duration,
            new() { onComplete = () => spotlight.SetActive(false) }
        );
    }

    [LevelCall]
    public void SpotlightInstantOff(bool darkenScene, bool playSwitchSound, bool noSound)
    {
        spotlight.SetActive(false);
        if (darkenScene)
        {
            // The scene stays half dark without a spotlight until matrixMode is cleared, as
            // SpotlightFocusFromCenter does.
            matrixMode = true;
            matrixModeColor = Color.black.WithAlpha(0.5f);
        }
        if (!noSound)
            PlaySound(playSwitchSound ? "sndSpotlightOff" : "sndTransitionShort", 1, ZVUtils.GetMixerGroup("StoryLevelSelect"));
    }

    [LevelCall]
    public void SpotlightInstantOn()
    {
        // Only switches it on: place, width and alpha are those it had last.
        spotlight.SetActive(true);
        PlaySound("sndTransitionShort", 1, ZVUtils.GetMixerGroup("StoryLevelSelect"));
    }

    [LevelCall]
    public void SetSpotLightAlpha(float alpha) => spotlightMaterial.SetFloat("_Alpha", alpha);

    [LevelCall]
    public void SetSpotlightY(float y) => spotlight.transform.y = y;

    public void SetSpotlightParent(Transform parent) => spotlight.transform.SetParent(parent);

    /// <summary>Two bars slide in or out. They share the part of the picture's height that they cover.</summary>
    [LevelCall]
    public void ShowLetterbox(bool show, float percentCovered)
    {
        // Bars that are sliding out are still there, and must come back when they are shown again.
        if (letterboxIsShown == show)
            return;
        letterboxIsShown = show;
        // Each bar covers half of the share. For a picture 200 high and a percentCovered of 0.2,
        // that is 20 at the top and 20 at the bottom.
        var covered = MathF.Round(CanvasHeight * percentCovered * 0.5f);
        Slide(letterboxTop, CanvasHeight, -covered);
        Slide(letterboxBottom, -CanvasHeight, covered);

        void Slide(GameObject bar, float rest, float inwards)
        {
            // A slide-out that is still running would switch the bar off at its end, even after it
            // was shown again.
            Tweens.Kill(bar.transform);
            // The bar jumps to the start of its slide. When hiding, that is rest + inwards, so
            // percentCovered should be the one it was shown with, or the bar jumps before it
            // slides out.
            bar.transform.y = show ? rest : rest + inwards;
            bar.SetActive(true);
            bar.transform.TweenLocalY(show ? rest + inwards : rest, 1, new() { onComplete = show ? null : () => bar.SetActive(false) });
        }
    }

    /// <summary>Darker edges, hidden at first. They lie over the rows and under the hands, which press at the edge of the picture.</summary>
    public SheetSprite InitializeVignette(Camera _)
    {
        // Each call makes a new object and keeps no reference to it, so the caller must hold on to
        // the sprite and activate its object to show it.
        var edges = new GameObject("Vignette", topObjects) { transform = { localPosition = new Vector3(0, 0, 1.5f) } };
        var sprite = edges.AddComponent<SheetSprite>();
        sprite.sprite = Resources.LoadSprite("Effects/Vignette");
        sprite.sortingOrder = scrHandController.ButtonOrder - 1;
        edges.SetActive(false);
        return sprite;
    }

    /// <summary>Pictures of the level's own over a room, or over all of them.</summary>
    [LevelCall]
    public ZVTiledBackground GetForegroundTextureLayer(int index) =>
        index != TopCameraIndex
            ? rooms[index].GetTextureLayer(ZVSortingLayer.Foreground)!
            : customForeground ??= ZVTiledBackground.Make("CustomForeground", topObjects, SortingLayer.Foreground, GC.GameHUDLayer);

    /// <summary>
    /// Made when the layer for TopCameraIndex is first asked for, then used again.
    /// </summary>
    private ZVTiledBackground? customForeground;

    private void MakeLetterbox()
    {
        letterboxTop = Bar("Letterbox Top");
        letterboxBottom = Bar("Letterbox Bottom");

        GameObject Bar(string name)
        {
            var holder = new GameObject(name, topObjects)
            {
                layer = GC.GameHUDLayer,
                transform = { localPosition = new Vector3(0, 0, 10) },
            };
            var bar = scrQuad.Make("Bar", holder.transform);
            // The bar is centred on its holder, one picture high and two wide. With the holder at
            // CanvasHeight, its lower edge is at CanvasHeight / 2.
            bar.SetSquare(-CanvasWidth, -CanvasHeight / 2, CanvasWidth, CanvasHeight / 2);
            bar.sprite.sortingLayer = SortingLayer.Foreground;
            bar.SetColor(Color.black);
            // Both bars still stand at y 0, not beyond the edges; Slide puts each in place before
            // activating it.
            holder.SetActive(false);
            return holder;
        }
    }

    private void MakeSpotlight()
    {
        spotlightMaterial = new Material("Spotlight");
        // Eight heights wide, with the texture repeated eight times across by Narrow below, so the
        // square beam keeps its proportions.
        defaultSpotlightWidth = CanvasHeight * SpotlightReach;
        spotlight = new GameObject("Spotlight", topObjects)
        {
            layer = GC.GameHUDLayer,
            transform = { localPosition = new Vector3(0, 0, 1) },
        };
        spotlight.transform.localScale = new Vector3(defaultSpotlightWidth, CanvasHeight, 1);
        var darkness = spotlight.AddComponent<MeshRenderer>();
        darkness.mesh = Mesh.square;
        darkness.material = spotlightMaterial;
        darkness.texture = MakeBeam();
        darkness.sortingOrder = SpotlightOrder;
        // Scale 8 and offset 0.5 - 4 = -3.5 make the texture coordinate run from -3.5 to 4.5,
        // which keeps the beam's middle, 0.5, in the middle of the quad.
        Narrow(SpotlightReach);
        spotlight.SetActive(false);
    }

    private void PlaceSpotlight(float x)
    {
        // Stops a closing or opening that would go on changing the width, including an opening
        // that would switch the spotlight off at its end.
        Tweens.Kill(spotlight.transform);
        spotlight.SetActive(true);
        // Only X changes, so a height set by SetSpotlightY remains.
        spotlight.transform.position = spotlight.transform.position with { X = x };
    }

    /// <summary>The light takes one part in so many of the dark picture.</summary>
    private void Narrow(float parts) => spotlightMaterial.SetVector("_MainTex_ST", new Vector4(parts, 1, 0.5f - parts / 2, 0));

    /// <summary>A cone of light from above with hard edges; the alpha is the light.</summary>
    private static Texture2D MakeBeam()
    {
        var beam = new Texture2D(CanvasHeight, CanvasHeight) { name = "Beam" };
        for (var y = 0; y < CanvasHeight; y++)
        {
            // Whole-number division widens the light by a pixel on each side every six rows: it is
            // 44 wide at y = 0 and 84 at y = 120. At the last row, half must not exceed
            // CanvasHeight / 2, or pixels fall outside the texture.
            var half = 22 + y / 6;
            for (var x = CanvasHeight / 2 - half; x < CanvasHeight / 2 + half; x++)
                beam.SetPixel(x, y, Color.white);
        }
        return beam;
    }
}
