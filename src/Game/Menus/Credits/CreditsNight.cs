namespace Zomvara;

/// <summary>The picture behind the credits: everybody goes home with a suitcase, and the lights of the hospital go out one by one.</summary>
public sealed class CreditsNight : ZVBase
{
    private const int WindowColumns = 4;
    private const int WindowRows = 5;
    private const int People = 6;
    private const float HouseX = 208;
    private const float DoorX = 274;
    private const float FloorY = 192;
    private const float LegsHeight = 14;
    private const float UnitsABeat = 8;
    private const float Distance = 54;
    private const int BeatsALight = 6;
    private const int BeatsInTheDark = 8;
    private const int WaveFrame = 2;

    /// <summary>Who leaves, with the skin of the legs and the suitcase.</summary>
    private static readonly (string Name, string Legs, string Case)[] patients =
    [
        ("Farmer", "A", "green"),
        ("Girl", "A", "pink"),
        ("Samurai", "A", "red"),
        ("Miner", "A", "blue"),
        ("Rodney", "B", "pink"),
        ("Barista", "B", "blue"),
    ];

    private readonly List<(Image Image, IReadOnlyList<Sprite> Frames)> lights = [];
    private readonly List<Walker> walkers = [];
    private int beats;
    private float walked;

    private sealed record Walker(RectTransform Place, Image Body, Sprite[] Poses, Image Legs, IReadOnlyList<Sprite> Steps, Image Case);

    /// <summary>Builds the picture in two parts: the credits scroll between the sky and the people.</summary>
    public static CreditsNight Make(Transform back, Transform front)
    {
        var night = back.gameObject.AddComponent<CreditsNight>();
        MenuStage.Picture(back, "Night", Resources.LoadSprite("Menus/credits/night/0"), 0, 0);
        MenuStage.Picture(back, "House", Resources.LoadSprite("Menus/credits/house/0"), HouseX, 0);
        for (var i = 0; i < WindowColumns * WindowRows; i++)
            night.AddLight(back, i % WindowColumns, i / WindowColumns);
        foreach (var (name, legs, suitcase) in patients)
            night.AddWalker(front, name, legs, suitcase);
        return night;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        beats = 0;
        // The first of them have already left the house.
        walked = Distance * 3;
        foreach (var (image, _) in lights)
            image.enabled = true;
        Walk();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (scrConductor.instance is not { songStarted: true } clock)
            return;
        walked += UnitsABeat * Time.unscaledDeltaTime / clock.crotchet;
        Walk();
    }

    /// <summary>Waves and nods, and now and then switches a light off. When the house is dark, the next evening begins.</summary>
    public void OnBeat()
    {
        if (!gameObject.activeInHierarchy)
            return;
        beats++;
        for (var i = 0; i < lights.Count; i++)
            lights[i].Image.sprite = lights[i].Frames[(beats + i) % 2];
        for (var i = 0; i < walkers.Count; i++)
            walkers[i].Body.sprite = walkers[i].Poses[(beats / 2 + i) % 3 == 0 ? 2 : beats % 2];
        var dark = beats / BeatsALight;
        // The order looks random, but it is the same each time and leaves none out.
        for (var i = 0; i < lights.Count; i++)
            lights[i * 7 % lights.Count].Image.enabled = i >= dark;
        if (beats > lights.Count * BeatsALight + BeatsInTheDark)
            beats = 0;
    }

    private void AddLight(Transform back, int column, int row)
    {
        var index = row * WindowColumns + column;
        // The door is under the two middle windows of the lowest row, and some people sleep already.
        var isDoor = row == WindowRows - 1 && column is (1 or 2);
        var sleeps = (index * 7 + 3) % 5 >= 3;
        if (isDoor || sleeps)
            return;
        var frames = Resources.LoadSheet($"Menus/credits/window{index % 6}").frames;
        lights.Add((MenuStage.Picture(back, "Light", frames[0], HouseX + 10 + 28 * column, 34 + 25 * row), frames));
    }

    private void AddWalker(Transform front, string name, string skin, string suitcase)
    {
        var place = RectTransform.Make(name, front).Put(TextAnchor.UpperLeft, 0, -FloorY, 1, 1);
        var steps = Resources.LoadSheet("Menus/ward/legs_" + skin).frames;
        var legs = Part("Legs", steps[0], LegsHeight);
        Sprite[] poses = [Pose(0), Pose(1), Pose(WaveFrame)];
        var body = Part("Body", poses[0], LegsHeight + MenuStage.PersonHeight - 2);
        var bag = MenuStage.Picture(place, "Case", Resources.LoadSprite("Menus/credits/case_" + suitcase, "0"), 12, -22);
        walkers.Add(new Walker(place, body, poses, legs, steps, bag));

        Sprite Pose(int frame) => MenuStage.Person("Characters/" + name, frame);

        Image Part(string part, Sprite sprite, float up)
        {
            var image = MenuStage.Picture(place, part, sprite, 0, 0);
            image.rectTransform.Put(TextAnchor.UpperCenter, 0, up, sprite.width, sprite.height);
            // They look to the right, and walk to the left.
            image.transform.localScale = new(-1, 1, 1);
            return image;
        }
    }

    private void Walk()
    {
        var round = Distance * People;
        for (var i = 0; i < walkers.Count; i++)
        {
            var walker = walkers[i];
            var way = (walked + i * Distance) % round;
            var step = (int)(way / 4) % walker.Steps.Count;
            walker.Place.anchoredPosition = new(MathF.Round(DoorX - way), -FloorY + (step % 2 == 0 ? 1 : 0));
            walker.Legs.sprite = walker.Steps[step];
        }
    }
}
