using System.Numerics;

namespace Zomvara;

/// <summary>
/// The hospital's own stage. Pages lie beside each other behind its curtains, and the view pans from one to the next. A spotlight follows
/// whoever is selected.
/// </summary>
public sealed class ShowStage : ZVBase
{
    /// <summary>The feet of everybody, from the lower edge of the picture.</summary>
    public const float Floor = MenuStage.Height - 156;

    // The order of the layers
    public const int People = 60;
    private const int Light = 10;
    private const int Curtains = 200;

    public static readonly Color ShadowColor = Color.Rgb(0x7C3345);
    private const string Pictures = "demo/";
    private const float HalfLight = 40;
    private const float LightTop = 166;
    private const int ForegroundOrder = 20;

    /// <summary>Holds the people of all pages. Moving it pans the view.</summary>
    public Transform scenes = null!;

    /// <summary>Whoever stands in the light.</summary>
    public Transform? focus;
    public BarTransition blind = null!;

    private RectTransform words = null!;
    private SpriteRenderer spotlight = null!;
    private SpriteRenderer sandbag = null!;
    private IReadOnlyList<Sprite> sandbagFrames = [];
    private Image foreground = null!;

    public static ShowStage Make(scnBase scene) =>
        GameObject.Assemble(() => new GameObject("Stage").AddComponent<ShowStage>(stage => stage.Build(scene)));

    /// <param name="x">The place of the page's left edge; 0 is the first page.</param>
    public ShowPage AddPage(string name, float x = 0, float y = 0) =>
        new(
            new GameObject(name, scenes) { transform = { localPosition = new(x, y, 0) } }.transform,
            RectTransform.Make(name, words).Put(TextAnchor.MiddleCenter, x, y, MenuStage.Width, MenuStage.Height)
        );

    /// <summary>Puts somebody on a page.</summary>
    public static WardPerson AddPerson(ShowPage page, string name, Character who, float x)
    {
        var person = WardPerson.Make(page.world, name, who, People);
        person.transform.localPosition = new(x, Floor, 0);
        person.shadow.color = ShadowColor;
        return person;
    }

    /// <summary>Moves the view to a place among the pages.</summary>
    public void PanTo(float x, float y, float seconds, Ease ease)
    {
        Tweens.Kill(scenes);
        scenes.TweenLocalMove(new Vector3(-x, -y, 0), seconds, new() { ease = ease, unscaled = true });
    }

    public void FadeLight(float alpha, float seconds)
    {
        Tweens.Kill(spotlight);
        spotlight.TweenAlpha(alpha, seconds, new() { unscaled = true });
    }

    /// <summary>A flash that lets the stage come back, or black that does.</summary>
    public void FadeFrom(Color color, float seconds) => Fade(color, 0, seconds);

    public void FadeToBlack(float seconds) => Fade(Color.black.WithAlpha(0), 1, seconds);

    public void OnBeat(bool on) => sandbag.sprite = sandbagFrames[on ? 1 : 0];

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        words.anchoredPosition = new(MathF.Round(scenes.x), MathF.Round(scenes.y));
        if (focus is { } person)
            spotlight.transform.position = new(MathF.Round(person.position.X) - HalfLight, MathF.Round(person.position.Y) + LightTop, 0);
    }

    private void Build(scnBase scene)
    {
        Layer("background", 0, 0, 0);
        sandbag = Layer("sandbag", 60, 0, 1);
        sandbagFrames = Resources.LoadSheet($"Menus/{Pictures}sandbag").frames;
        spotlight = Layer("spotlight", 0, 0, Light);
        spotlight.color = Color.white.WithAlpha(0);
        scenes = new GameObject("Scenes", transform).transform;
        Layer("curtain_left", -8, 0, Curtains);
        Layer("curtain_right", 284, 0, Curtains);
        Layer("valance", 0, 0, Curtains + 1);
        words = MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "Words");
        var front = MenuStage.MakeCanvas(scene, "Foreground", ForegroundOrder).transform;
        blind = BarTransition.Make(front);
        foreground = MenuStage.Block(front, "Foreground", Color.black, 0, 0, MenuStage.Width, MenuStage.Height);
    }

    private SpriteRenderer Layer(string name, float x, float y, int order) =>
        MenuStage.Layer(transform, Pictures + name, x, MenuStage.Height - y, order);

    private void Fade(Color from, float alpha, float seconds)
    {
        Tweens.Kill(foreground);
        foreground.color = from;
        foreground.TweenAlpha(alpha, seconds, new() { unscaled = true });
    }
}
