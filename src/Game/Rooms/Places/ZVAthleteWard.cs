namespace Zomvara;

/// <summary>
/// Two places in one: the physiotherapy room, which looks like a theatre, and a baseball stadium. The sounds of this environment are those
/// of the room.
/// </summary>
public sealed partial class ZVAthleteWard : ZVEnvironment
{
    private const int StareFrame = 10;
    private const int WholeClouds = 7;
    private const int CurtainBottom = 64;
    private static readonly Color nightTint = new(0.392f, 0.392f, 0.51f);

    public GameObject physioWardContainer = null!;
    public GameObject stadiumContainer = null!;
    public GameObject stadiumDayContainer = null!;
    public GameObject stadiumStormContainer = null!;
    public ZVEnvironment stadiumEnvironment = null!;
    public SpriteAnimator grass = null!;
    public SpriteAnimator bird = null!;
    public SpriteAnimator scoreboard = null!;
    public SpriteAnimator stormClouds = null!;
    public SpriteAnimator lightning = null!;
    public SpriteAnimator team = null!;
    public SheetSprite physioBg = null!;

    /// <summary>The curtain in the dark, for moments in which something before it is in the light.</summary>
    public SheetSprite physioDarkCurtain = null!;
    public SheetSprite physioFg = null!;
    public SheetSprite physioRivar = null!;
    public SheetSprite[] physioLightingSprites = [];

    /// <summary>How bright each light is when it is on.</summary>
    public float[] physioLightingAlphas = [];

    /// <summary>The seats before the rows: empty by day, a full house at night.</summary>
    public GameObject physioTheathreFg = null!;
    public GameObject physioTheatreFgDark = null!;
    private PlaceLight inks = null!;
    private PlaceLight sun = null!;

    /// <summary>Fades the lights of the physiotherapy room; 1 is their usual brightness.</summary>
    public void TweenPhysioLightingAlpha(float alpha, float dur)
    {
        for (var i = 0; i < physioLightingSprites.Length; i++)
        {
            Tweens.Kill(physioLightingSprites[i]);
            physioLightingSprites[i].TweenAlpha(physioLightingAlphas[i] * alpha, dur);
        }
    }

    public void SetStadium(bool stadium)
    {
        const float fadeIn = 0.2f;
        const float fadeOut = 1;
        physioWardContainer.SetActive(!stadium);
        stadiumContainer.SetActive(stadium);
        (stadium ? stadiumEnvironment : this).StartAmbiences(fadeIn);
        (stadium ? this : stadiumEnvironment).StopAmbiences(fadeOut);
    }

    /// <summary>Shows the scoreboard whole (0) or more and more broken (up to 3).</summary>
    public void SetScoreboard(int stage) => scoreboard.StandOn(stage);

    public void AnimateGrass() => grass.Play("Stadium_Grass");

    public void AnimateBird() => bird.Play("Stadium_Bird");

    public void AnimateClouds() => stormClouds.Play("Stadium_Clouds");

    /// <param name="showTeam">Lets the other team appear in the light.</param>
    public void AnimateLightning(bool showTeam)
    {
        lightning.Play("Stadium_Lightning");
        if (!showTeam)
            return;
        team.gameObject.SetActive(true);
        team.Play("Stadium_Team");
    }

    /// <summary>The other team stands there and looks at the player, and nothing else is to be seen in the sky.</summary>
    public void SetTeamStare(bool stare)
    {
        team.gameObject.SetActive(stare);
        team.StandOn(stare ? StareFrame : 0);
        foreach (var other in (ReadOnlySpan<SpriteAnimator>)[stormClouds, lightning, scoreboard])
            other.gameObject.SetActive(!stare);
    }

    public void SetNightMode(bool night)
    {
        physioBg.color = physioFg.color = night ? nightTint : Color.white;
        inks.Set(night ? 1 : 0);
        physioTheathreFg.SetActive(!night);
        physioTheatreFgDark.SetActive(night);
    }

    /// <summary>Lets the sun over the stadium go down (1), or come up again (0).</summary>
    public void SetDusk(float dusk, float seconds) => sun.Set(dusk, seconds);

    /// <param name="animate">Lets the clouds roll in.</param>
    /// <param name="preStorm">The storm is near, but its clouds aren't there yet.</param>
    public void SetStorm(bool storm, bool animate, bool preStorm = false)
    {
        stadiumDayContainer.SetActive(!storm);
        stadiumStormContainer.SetActive(storm);
        if (preStorm)
            stormClouds.StandOn(0);
        else if (storm && animate)
            AnimateClouds();
        else if (storm)
            stormClouds.StandOn(WholeClouds);
        // Whoever came with a flash of lightning stays until the weather changes.
        team.gameObject.SetActive(false);
        isStormy = storm;
        foreach (var ball in baseballDict.Values)
            ball.gameObject.GetComponent<Perspective2DSprite>()!.renderShadow = !storm;
        foreach (var ball in rain.objList)
        {
            var drawn = ball.GetComponent<Perspective2DSprite>()!;
            drawn.renderShadow = !storm;
            drawn.sprite.color = (storm ? stormTint : Color.white).WithAlpha(drawn.sprite.color.a);
        }
    }

    /// <summary>Hides the physiotherapist at once, or lets him appear.</summary>
    public void ToggleRivar(bool visible, float fadeDuration = 0)
    {
        physioRivar.gameObject.SetActive(visible);
        Tweens.Kill(physioRivar);
        physioRivar.TweenAlpha(visible ? 1 : 0, fadeDuration);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The sounds of a place begin by themselves, but nobody hears the room in the stadium.
        if (stadiumContainer.activeSelf)
            StopAmbiences(0);
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVAthleteWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVAthleteWard>(ward =>
                {
                    ward.FurnishPhysio(place);
                    ward.BuildStadium(place);
                });
            }
        );

    private void FurnishPhysio(PlaceBuilder place)
    {
        const float lightOpacity = 0.25f;
        var back = place.order;
        var room = place.Group("Physio");
        inks = GetComponent<PlaceLight>()!;
        physioWardContainer = room.gameObject;
        physioBg = place.Layer("AthleteWard_Background", room);
        AddDarkCurtain(place, room);
        place.Nodding("AthleteWard_Ant", room);
        physioRivar = place.Nodding("AthleteWard_Rivar", room, frames: [0, 1]).GetComponent<SheetSprite>()!;
        physioLightingSprites = [.. Enumerable.Range(0, 3).Select(i => place.Layer("AthleteWard_Light", room, i))];
        physioLightingAlphas = Array.ConvertAll(physioLightingSprites, static _ => lightOpacity);
        foreach (var light in physioLightingSprites)
            light.color = Color.white.WithAlpha(lightOpacity);
        physioFg = place.Front("AthleteWard_Foreground", room);
        physioTheathreFg = place.Front("AthleteWard_TheatreFg", room).gameObject;
        physioTheatreFgDark = place.Front("AthleteWard_TheatreFgDark", room).gameObject;
        place.Ambience("sndAmbienceWard", this);
        SetNightMode(false);
        // Both places are never seen together, so they share their orders.
        place.order = back;
    }

    /// <summary>The upper part of the room's picture at night. The floor stays as it is.</summary>
    private void AddDarkCurtain(PlaceBuilder place, Transform room)
    {
        var night = Resources.LoadSprite(PlaceBuilder.Folder + "AthleteWard_Background_Night");
        physioDarkCurtain = new GameObject("DarkCurtain", room).AddComponent<SheetSprite>();
        physioDarkCurtain.sprite = new Sprite
        {
            texture = night.texture,
            x = night.x,
            y = night.y,
            width = night.width,
            height = CurtainBottom,
            anchor = night.anchor,
        };
        physioDarkCurtain.color = nightTint;
        physioDarkCurtain.sortingLayer = SortingLayer.Background;
        physioDarkCurtain.sortingOrder = place.order++;
        physioDarkCurtain.gameObject.SetActive(false);
    }

    private void BuildStadium(PlaceBuilder place)
    {
        var all = place.Group("Stadium");
        stadiumContainer = all.gameObject;
        var day = place.Group("Day", all);
        var storm = place.Group("Storm", all);
        stadiumDayContainer = day.gameObject;
        stadiumStormContainer = storm.gameObject;
        sun = all.gameObject.AddComponent<PlaceLight>();
        InSun(place.Layer("Stadium_Day_Sky", day));
        place.Layer("Stadium_Storm_Sky", storm);
        InSun(place.Layer("Stadium_Day_Stands", day));
        place.Layer("Stadium_Storm_Stands", storm);
        stormClouds = place.Clip("Stadium_Clouds", storm);
        lightning = place.Clip("Stadium_Lightning", storm);
        lightning.GetComponent<SheetSprite>()!.sprite = null;
        InSun(place.Layer("Stadium_Day_Field", day));
        place.Layer("Stadium_Storm_Field", storm);
        scoreboard = place.Clip("Stadium_Scoreboard", all);
        InSun(scoreboard.GetComponent<SheetSprite>()!);
        scoreboardLights = place.Group("Lights", all);
        lightsOrder = place.order++;
        team = place.Clip("Stadium_Team", all);
        team.gameObject.SetActive(false);
        grass = place.Clip("Stadium_Grass", all);
        bird = place.Clip("Stadium_Bird", all);
        foreach (var hidden in (ReadOnlySpan<SpriteAnimator>)[grass, bird])
            hidden.GetComponent<SheetSprite>()!.sprite = null;
        var sounds = place.Group("Sounds", all);
        stadiumEnvironment = sounds.gameObject.AddComponent<ZVEnvironment>(e => place.Ambience("sndCrowdAmbienceLoop", e));
        BuildPerspective(place, all);
        SetStorm(storm: false, animate: false);
        stadiumContainer.SetActive(false);

        void InSun(SheetSprite layer)
        {
            var sheet = PlaceBuilder.Folder + layer.gameObject.name;
            sun.Add(layer, Resources.LoadSheet(sheet), Resources.FindSheet(sheet + "_Dusk"));
        }
    }
}
