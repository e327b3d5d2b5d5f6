namespace Zomvara;

/// <summary>The ward behind the title. People pass through it, machines glow on the beat, and the town outside moves more slowly.</summary>
public sealed class TitleWard : ZVBase
{
    public const float WallWidth = 1496;

    /// <summary>The wall begins so far left of the ward's position that it fills the screen wherever the ward scrolls to.</summary>
    private const float WallX = -1868;
    private const float FarWidth = 704;
    private const float FarSpeed = 1 / 3f;
    private const float FeetY = 128;
    private const float LegsHeight = 14;
    private const float LegsWidth = 40;
    private const float StepsASecond = 6;
    private const float WaySeen = 2 * MenuStage.Width;
    private const float Margin = 60;

    /// <summary>Who passes: the sheet, the legs, where in the ward the walk begins, and units a second (negative to the left).</summary>
    private static readonly (string Sheet, string Legs, float Start, float Speed)[] passers =
    [
        ("Extras/athlete", "B", 420, 24),
        ("Extras/child", "A", 40, 17),
        ("Characters/Miner", "A", 560, -13),
    ];

    private readonly List<Passer> people = [];
    private readonly List<SpriteRenderer> things = [];
    private IReadOnlyList<Sprite> thingFrames = [];
    private Transform town = null!;

    /// <summary>Somebody who only passes. All who don't play are printed in the tones of the room.</summary>
    private sealed record Passer(Transform Place, SpriteRenderer Legs, IReadOnlyList<Sprite> Steps, float Speed);

    public static TitleWard Make(Transform parent)
    {
        var ward = new GameObject("MainWard", parent).AddComponent<TitleWard>();
        ward.town = new GameObject("Town", parent).transform;
        for (var i = 0; i < 3; i++)
            MenuStage.Layer(ward.town, "ward/far", i * FarWidth, 0, 0);
        ward.thingFrames = Resources.LoadSheet("Menus/ward/ward1_things").frames;
        for (var i = 0; i < 2; i++)
        {
            MenuStage.Layer(ward.transform, "ward/ward1_wall", WallX + i * WallWidth, MenuStage.Height / 2, 1);
            ward.things.Add(MenuStage.Layer(ward.transform, "ward/ward1_things", WallX + i * WallWidth, MenuStage.Height / 2, 2));
        }
        return ward;
    }

    /// <summary>Lets people walk through the ward.</summary>
    public void EnableBackgroundCharacters()
    {
        var tones = new SpriteLook { overlay = Color.Rgb(0x14808F), overlayKeepsLines = true };
        foreach (var (sheet, legs, start, speed) in passers)
        {
            var place = new GameObject(sheet, transform.parent) { transform = { localPosition = new(start, 0, 0) } }.transform;
            var steps = Resources.LoadSheet("Menus/ward/legs_" + legs).frames;
            var lower = Add("Legs", steps[0], -LegsWidth / 2, LegsHeight, 3);
            Add("Body", MenuStage.Person(sheet), -MenuStage.PersonWidth / 2f, LegsHeight + MenuStage.PersonHeight - 2, 4);
            place.localScale = new(MathF.Sign(speed), 1, 1);
            people.Add(new Passer(place, lower, steps, speed));

            SpriteRenderer Add(string name, Sprite sprite, float x, float y, int order)
            {
                var part = new GameObject(name, place) { transform = { localPosition = new(x, y, 0) } }.AddComponent<SpriteRenderer>();
                part.sprite = sprite;
                part.sortingOrder = order;
                part.look = tones;
                return part;
            }
        }
    }

    public void OnBeat(bool on)
    {
        foreach (var thing in things)
            thing.sprite = thingFrames[on ? 1 : 0];
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        town.localPosition = new(x * FarSpeed % FarWidth - FarWidth, MenuStage.Height, 0);
        foreach (var (place, legs, steps, speed) in people)
        {
            var at = place.localPosition.X + speed * Time.unscaledDeltaTime;
            if (at < -Margin || at > WaySeen + Margin)
                at = speed > 0 ? -Margin : WaySeen + Margin;
            var step = (int)(Time.unscaledTime * StepsASecond) % steps.Count;
            legs.sprite = steps[step];
            // In every second step the body is one unit higher.
            place.localPosition = new(at, MenuStage.Height - FeetY + (step % 2 == 0 ? 1 : 0), 0);
        }
    }
}
