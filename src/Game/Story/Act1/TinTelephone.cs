namespace Zomvara;

/// <summary>
/// What both ends of the string have in common: a ward with a window, somebody who runs past it, and the town in the rain over which the
/// row then runs out.
/// </summary>
public sealed class TinTelephone(LevelBase level, GameObject ward, SheetSprite things, Background[] skyBackgrounds, int flashedRoom)
    : ZVClass
{
    private const string Story = "diaIntimate";
    public const float BPM = 90;

    /// <summary>The bar after the last one with beats.</summary>
    public const int EndBar = 27;

    /// <summary>In the ward the rows stand lower, so that the window stays free.</summary>
    private const float WardRowsY = -37;

    /// <summary>A layer of the town that repeats sideways.</summary>
    public static Background Town(string picture, float speed) => Vfx.AddBg(picture, speed, 0).SetTileType(TileType.Horizontal);

    /// <summary>The talks stand above the rows, which lie low in the ward.</summary>
    public static void LoadStory()
    {
        ink.Load(Story);
        ink.SetPanelSide(PanelSide.Top);
    }

    public void Begin(float glowAlpha, params int[] rooms)
    {
        foreach (var layer in skyBackgrounds)
            layer.visible = false;
        conductor.SetBPM(BPM);
        level.PlayMusic(level.songsUsed![0]);
        Vfx.BgColor(Color.black, 0);
        foreach (var room in rooms)
            game.rooms[room].rowContainer.y = WardRowsY;
        Vfx.SetSpriteMode(
            scrVfxControl.SpriteMode.Glow,
            Color.black.WithAlpha(glowAlpha),
            scrVfxControl.AllRooms,
            1,
            resetOverrides: false
        );
    }

    /// <summary>In the ward, each good press twangs the string, and all that stands on the sill hops.</summary>
    public void Twang(HitType hitType)
    {
        const float height = 4;
        const float seconds = 0.2f;
        if (hitType != HitType.Hit || !ward.activeSelf)
            return;
        Tweens.Complete(things.transform);
        things.transform.TweenJump(things.transform.localPosition, height, 1, seconds);
    }

    /// <summary>Evening comes to the ward while he counts.</summary>
    public void FallDusk(int bars) =>
        ward.GetComponent<PlaceLight>()?.Set(1, conductor.DurationBeatsToTime(bars * conductor.crotchetsPerBar));

    /// <summary>The level opens with a talk, for which the patient pulls himself together.</summary>
    public static void Talk(string knot)
    {
        game.gameState = GameState.Cutscene;
        game.rows[1].ent!.character.PlayExpression(GC.BarelyExpression);
        scrExecuteOnCertainBeat.Add(() => ink.Run(knot, () => game.gameState = GameState.Handmode), 1);
    }

    /// <summary>Two beats of light, and the ward is gone.</summary>
    public void TransitionToSkylineBackground()
    {
        const float flashSeconds = 0.5f;
        scrExecuteOnCertainBeat.Add(() => Vfx.ReverseFlash(2 * conductor.unscaledCrotchet, flashedRoom), 4);
        scrExecuteOnCertainBeat.Add(
            () =>
            {
                Vfx.Flash(flashedRoom, flashSeconds, 1);
                level.AddThemeFX(ZVThemeFX.Rain, 0, effectIntensity: 1);
                game.rooms[0].rowContainer.localPosition = default;
                ward.SetActive(false);
                foreach (var layer in skyBackgrounds)
                    layer.visible = true;
            },
            6
        );
    }

    /// <summary>Whoever missed little hears the missing beats in the end, and sees them.</summary>
    public void FillTheHole()
    {
        const int tolerance = 2;
        if (level.numMistakes > level.rankLowerBounds[Rank.B] - tolerance)
            return;
        foreach (var row in (ReadOnlySpan<int>)[1, 2])
            game.rows[row].SetBeatSkipsLegacy("------", 5);
    }

    public static void EndRows()
    {
        Vfx.BgColor(Color.black, 0);
        game.DeleteRow(1);
        game.DeleteRow(2);
        conductor.crotchetsPerBar = 4;
    }
}
