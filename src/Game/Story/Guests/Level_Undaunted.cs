using System.Numerics;

namespace Zomvara;

/// <summary>Four notes are on strike. Each slides in on a card with a demand, and in the end the bell does whatever the clef does.</summary>
public sealed class Level_Undaunted(ZVLevelData data) : LevelBase(data)
{
    private const int ClefRow = 3;
    private const int TrebleRow = 4;

    // Of the card, in units of the picture
    private const float OutsideX = 420;
    private const float ShownX = 295;
    private const float CardY = 80;

    private const float SlideSeconds = 1.5f;
    private const float SecondsBeforeFade = 0.7f;
    private const float FadeSeconds = 1;

    private static readonly string[] portraitFiles = ["quaverportrait.png", "beatportrait.png", "trebleportrait.png", "clefportrait.png"];

    private readonly BarTable bars = new();
    private scrChar? trebleChar;
    private scrChar? clefChar;
    private ZVTiledBackground? slidingPortrait;
    private Texture2D?[] portraits = [];
    private bool loadedTextures;

    public override string heartSprites => "HeartUndaunted";

    public override void Init()
    {
        bars.At(59, () => scrExecuteOnUpdate.Add(CopyClef));
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        slidingPortrait?.gameObject.Destroy();
        if (!loadedTextures)
            portraits = ZVEditorUtils.LoadLevelTextures(portraitFiles);
        loadedTextures = true;
        slidingPortrait = ZVTiledBackground.Make("SlidingPortrait", Vfx.topObjects, SortingLayer.Foreground, GC.GameHUDLayer);
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        trebleChar = game.rows.ElementAtOrDefault(TrebleRow)?.ent?.character;
        clefChar = game.rows.ElementAtOrDefault(ClefRow)?.ent?.character;
        bars.StartPrebar();
    }

    public override void actions() => bars.StartBar();

    /// <param name="portrait">0 to 3: quaver, beat, treble, clef.</param>
    [LevelCall]
    public void ShowPortrait(int portrait)
    {
        if (slidingPortrait is not { } card || portraits.ElementAtOrDefault(portrait) is not { } texture)
        {
            Log.Warning($"[Level_Undaunted] There is no portrait {portrait}.");
            return;
        }
        Tweens.Kill(card.transform);
        card.Show(new TextureLayer([texture], ContentMode.Center, Color.white, Fps: 0));
        card.FadeOut(SecondsBeforeFade, FadeSeconds);
        // The container stands in the middle of the picture.
        var middle = new Vector2(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight) / 2;
        card.transform.localPosition = new Vector3(OutsideX - middle.X, CardY - middle.Y, card.transform.localPosition.Z);
        card.transform.TweenLocalX(ShownX - middle.X, SlideSeconds, new() { ease = Ease.OutSine });
    }

    /// <summary>The bell has the clef's face, in the same moment of the same clip. What it can't do, it leaves.</summary>
    private void CopyClef()
    {
        if (clefChar?.customAnimation is not { currentClip: { } clip } clef || trebleChar?.customAnimation is not { } treble)
            return;
        if (!treble.data.clips.TryGetValue(clip.name, out var own))
            return;
        treble.currentClip = own;
        treble.time = clef.time;
        treble.fps = clef.fps;
    }
}
