/*
 * Gives a room its scenes with depth and switches them. ShowBackdrop has PreloadBackdrop make what
 * a theme needs, hidden, and then sets the mode properties, which show the scene and, except for
 * space, tell the room's camera whether to keep the picture below it. MakeScene builds a scene
 * only while its field is null, and points its camera at this room. The properties for colour,
 * speed and rate pass their value on to a scene that exists and otherwise do nothing, so the scene
 * has to be made first.
 */
namespace Zomvara;

// Scenes with depth behind the rows. Each is made when it is first wanted, and kept.
public sealed partial class ZVRoom
{
    /// <summary>
    /// SetColor adds 1, so the strength is 2.5: a colour whose largest channel is 0.4 or more shows
    /// in full.
    /// </summary>
    private const float ColorBrightness = 1.5f;
    private static readonly Color cubeBlue = Color.Rgb(0x3566ee);
    private static readonly Color crossBlue = Color.Rgb(0x009cc5);

    /// <summary>Their scenes stay in the picture when nothing clears it.</summary>
    private static readonly HashSet<ZVTheme> keepPicture =
    [
        ZVTheme.Matrix,
        ZVTheme.CrossesStraight,
        ZVTheme.CrossesFalling,
        ZVTheme.CubesFalling,
        ZVTheme.CubesFallingNiceBlue,
        ZVTheme.Kaleidoscope,
        ZVTheme.HallOfMirrors,
        ZVTheme.FloatingHeart,
        ZVTheme.FloatingHeartWithCubes,
        ZVTheme.FloatingHeartBroken,
        ZVTheme.FloatingHeartBrokenWithCubes,
        ZVTheme.ZenGarden,
        ZVTheme.Space,
    ];

    public ZVKaleidoscope? kaleidoscope;
    public ZVKaleidoscope? mKaleidoscopeCross;
    public ZVKaleidoscope? embers;
    public ZVRotatingVoxel? voxelObj;
    public ZVSpaceBackground? spaceBackground;
    private bool mKaleidoscopeMode;

    // Level files can set these three. Only the properties below show something.

    [LevelCall]
    public bool mKaleidoscopeModeCross;

    [LevelCall]
    public bool mKaleidoscopeModeEmbers;

    [LevelCall]
    public bool mSpaceMode;

    public bool kaleidoscopeMode
    {
        get => mKaleidoscopeMode;
        set
        {
            mKaleidoscopeMode = value;
            // Only switching on makes a scene. Switching off one that was never made just resets
            // the flag and the camera.
            if (value)
                MakeScene(ref kaleidoscope, ZVKaleidoscope.Plain);
            kaleidoscope?.gameObject.SetActive(value);
            // The tracker lives only as long as the scene is shown, and each switching on starts a
            // new one.
            kaleidoscope?.ToggleVolumeTracker(value);
            LeaveBackdrop(value);
        }
    }

    public Color kaleidoscopeColor0
    {
        set => kaleidoscope?.SetColor(0, value, ColorBrightness);
    }

    public Color kaleidoscopeColor1
    {
        set => kaleidoscope?.SetColor(1, value, ColorBrightness);
    }

    public float kaleidoscopeSpeed
    {
        // Reads 0 while there is no scene, and a value set then is not remembered.
        get => kaleidoscope?.speed ?? 0;
        set => kaleidoscope?.SetSpeed(value);
    }

    public float kaleidoscopeEmissionRate
    {
        set => kaleidoscope?.SetEmissionRate(value);
    }

    /// <summary>Crosses and cubes, which are not mirrored.</summary>
    public bool kaleidoscopeModeCross
    {
        get => mKaleidoscopeModeCross;
        set
        {
            mKaleidoscopeModeCross = value;
            if (value)
                MakeScene(ref mKaleidoscopeCross, ZVKaleidoscope.Cross);
            mKaleidoscopeCross?.gameObject.SetActive(value);
            LeaveBackdrop(value);
        }
    }

    public Color kaleidoscopeCrossColor0
    {
        set => mKaleidoscopeCross?.SetColor(0, value, ColorBrightness);
    }

    public Color kaleidoscopeCrossColor1
    {
        set => mKaleidoscopeCross?.SetColor(1, value, ColorBrightness);
    }

    public float kaleidoscopeCrossSpeed
    {
        get => mKaleidoscopeCross?.speed ?? 0;
        set => mKaleidoscopeCross?.SetSpeed(value);
    }

    public float kaleidoscopeCrossEmissionRate
    {
        set => mKaleidoscopeCross?.SetEmissionRate(value);
    }

    public bool kaleidoscopeModeEmbers
    {
        get => mKaleidoscopeModeEmbers;
        set
        {
            mKaleidoscopeModeEmbers = value;
            // Not MakeScene directly, because PreloadEmbers also puts the embers' camera one step
            // further back.
            if (value)
                PreloadEmbers();
            embers?.gameObject.SetActive(value);
            LeaveBackdrop(value);
        }
    }

    public Color kaleidoscopeEmbersColor0
    {
        set => embers?.SetColor(0, value, ColorBrightness);
    }

    public Color kaleidoscopeEmbersColor1
    {
        set => embers?.SetColor(1, value, ColorBrightness);
    }

    public float kaleidoscopeEmbersSpeed
    {
        get => embers?.speed ?? 0;
        set => embers?.SetSpeed(value);
    }

    public float kaleidoscopeEmbersEmissionRate
    {
        set => embers?.SetEmissionRate(value);
    }

    /// <summary>
    /// Null until the scene is made. After that, the first reading adds the effect to its camera,
    /// switched off.
    /// </summary>
    public VideoBloom? emberBloom => embers?.bloom;

    public VideoBloom? crossBloom => mKaleidoscopeCross?.bloom;

    public VideoBloom bloom => zvCamera.bloom;

    public bool rotatingVoxelMode
    {
        set
        {
            if (value)
                MakeScene(ref voxelObj, ZVRotatingVoxel.Template);
            voxelObj?.gameObject.SetActive(value);
            // Reset on hiding and not on showing, so that setting true again does not disturb a
            // model that is already turning.
            if (!value)
                voxelObj?.ResetRotation();
            LeaveBackdrop(value);
        }
    }

    public float rotatingVoxelSpeed
    {
        get => voxelObj?.speed ?? 0;
        set => voxelObj?.speed = value;
    }

    public RotatingVoxelMode voxelMode
    {
        get => voxelObj?.voxelMode ?? RotatingVoxelMode.Heart;
        set => voxelObj?.SetVoxelMode(value);
    }

    public bool voxelFallingCubes
    {
        set => voxelObj?.SetCubeMode(value);
    }

    public bool spaceMode
    {
        get => mSpaceMode;
        set
        {
            // Unlike the other modes, this one makes nothing: LoadSpace must have run, as it has
            // when ShowBackdrop gets here. It also leaves the camera's clearing alone.
            mSpaceMode = value;
            spaceBackground?.gameObject.SetActive(value);
        }
    }

    [LevelCall]
    public void PreloadEmbers()
    {
        // A second call must stop here, as the last line would hide embers that are being shown.
        if (embers is not null)
            return;
        // The embers' camera gets the room's depth less 2, that of the crosses the depth less 1.
        // The camera reads the number again at each frame's end, so it can be set after the scene
        // is made.
        MakeScene(ref embers, ZVKaleidoscope.Embers);
        // Crosses fly before the embers.
        embers!.GetComponent<BackdropCamera>()!.behind = 1;
        embers.gameObject.SetActive(false);
    }

    /// <summary>Makes the scene of a theme, hidden. False for a theme that has none.</summary>
    private bool PreloadBackdrop(ZVTheme theme)
    {
        switch (theme)
        {
            case ZVTheme.Kaleidoscope:
                Preload(ref kaleidoscope, ZVKaleidoscope.Plain);
                return true;
            // These themes show two scenes, one over the other, so both are made here.
            case ZVTheme.CrossesStraight or ZVTheme.CrossesFalling:
                PreloadEmbers();
                Preload(ref mKaleidoscopeCross, ZVKaleidoscope.Cross);
                return true;
            case ZVTheme.CubesFalling or ZVTheme.CubesFallingNiceBlue:
                Preload(ref mKaleidoscopeCross, ZVKaleidoscope.Cross);
                return true;
            // Rests on the order of ZVTheme: a member added between these two gets the voxel
            // scene, here and in the default case of ShowBackdrop.
            case >= ZVTheme.FloatingHeart and <= ZVTheme.ZenGarden:
                Preload(ref voxelObj, ZVRotatingVoxel.Template);
                return true;
            case ZVTheme.Space:
                LoadSpace();
                return true;
            default:
                return false;
        }

        void Preload<T>(ref T? scene, Template template)
            where T : Component
        {
            // Hides only what it has just made. A scene that is already shown stays visible.
            if (scene is null)
                MakeScene(ref scene, template).gameObject.SetActive(false);
        }
    }

    /// <summary>Themes that show nothing of their own. The one with the long name exists only in old levels.</summary>
    private static readonly ZVTheme[] emptyThemes =
    [
        ZVTheme.None,
        ZVTheme.HallOfMirrors,
        ZVTheme.CubesFallingWithBlueBloomAndCrossesAndMatrix,
    ];

    private void ShowBackdrop(ZVTheme theme, int variant)
    {
        // Without clearing the colours, the camera draws over what is already in the picture. This
        // theme has no scene, so the method returns further down.
        if (theme == ZVTheme.HallOfMirrors)
            camera.clear = CameraClear.DepthOnly;
        if (!PreloadBackdrop(theme))
        {
            // Having no scene is fine if ThemeLook has something for the theme. An error is logged
            // only if the look equals an empty one and the theme is not listed as empty.
            if (!emptyThemes.Contains(theme) && ThemeLook.Of(theme, variant) == new ThemeLook())
                Log.Error($"Nothing in a room shows the place {theme}.");
            return;
        }
        // Variant 1 lets the crosses fall, turns the cubes blue and adds falling cubes to the
        // hearts. It changes nothing for the other scenes.
        var isSecondLook = variant == 1;
        switch (theme)
        {
            case ZVTheme.Kaleidoscope:
                kaleidoscopeMode = true;
                break;
            case ZVTheme.CrossesStraight or ZVTheme.CrossesFalling:
                kaleidoscopeModeEmbers = kaleidoscopeModeCross = true;
                // The cubes use the same scene, and ShowCubes may have left this emitter blue.
                mKaleidoscopeCross!.particleSystems[ZVKaleidoscope.StraightCrosses].overlay = Color.clear;
                var fall = theme == ZVTheme.CrossesFalling || isSecondLook;
                mKaleidoscopeCross!.ShowOnly(
                    ZVKaleidoscope.DistantCrosses,
                    fall ? ZVKaleidoscope.FallingCrosses : ZVKaleidoscope.StraightCrosses
                );
                // HideBackdrops switches the glow off, so it has to be switched on each time.
                emberBloom!.enabled = true;
                emberBloom.Tint = Color.Rgb(0xc35353);
                break;
            case ZVTheme.CubesFalling or ZVTheme.CubesFallingNiceBlue:
                kaleidoscopeModeCross = true;
                ShowCubes(mKaleidoscopeCross!, blue: theme == ZVTheme.CubesFallingNiceBlue || isSecondLook);
                break;
            case ZVTheme.Space:
                spaceMode = true;
                break;
            default:
                rotatingVoxelMode = true;
                voxelMode = theme switch
                {
                    ZVTheme.ZenGarden => RotatingVoxelMode.ZenGarden,
                    ZVTheme.FloatingHeartBroken or ZVTheme.FloatingHeartBrokenWithCubes => RotatingVoxelMode.BrokenHeart,
                    _ => RotatingVoxelMode.Heart,
                };
                // The garden gets no cubes, even in its second look.
                voxelFallingCubes =
                    theme is ZVTheme.FloatingHeartWithCubes or ZVTheme.FloatingHeartBrokenWithCubes
                    || theme != ZVTheme.ZenGarden && isSecondLook;
                break;
        }
    }

    private static void ShowCubes(ZVKaleidoscope scene, bool blue)
    {
        if (blue)
            scene.ShowOnly(ZVKaleidoscope.FallingCubes, ZVKaleidoscope.StraightCrosses);
        else
            scene.ShowOnly(ZVKaleidoscope.FallingCubes);
        // Both overlays are set in either case, because the scene is kept and would otherwise
        // still have the colours of its last use.
        scene.particleSystems[ZVKaleidoscope.FallingCubes].overlay = blue ? cubeBlue.WithAlpha(0.7f) : Color.clear;
        scene.particleSystems[ZVKaleidoscope.StraightCrosses].overlay = blue ? crossBlue : Color.clear;
    }

    /// <summary>
    /// Belongs before ShowBackdrop and not after it: switching a mode off makes the room's camera
    /// clear its colours again, which would wipe out a new scene behind the rows. Since false makes
    /// no scene, this costs little in a room that never had one.
    /// </summary>
    private void HideBackdrops()
    {
        mKaleidoscopeCross?.StopGlowing();
        embers?.StopGlowing();
        kaleidoscopeMode = kaleidoscopeModeCross = kaleidoscopeModeEmbers = false;
        rotatingVoxelMode = spaceMode = false;
    }

    /// <summary>The room's camera draws over a scene that is there already.</summary>
    private void LeaveBackdrop(bool shown) => camera.clear = shown ? CameraClear.DepthOnly : CameraClear.Color;

    private T MakeScene<T>(ref T? scene, Template template)
        where T : Component
    {
        // The field is the only record of a scene, so whoever sets it to null gets a second one
        // built.
        if (scene is not null)
            return scene;
        scene = template.Make<T>(gm.parentContainer);
        var eye = scene.GetComponent<BackdropCamera>()!;
        eye.LookFor(this);
        // Crosses clear only the depth while embers lie behind them, and the colours too when they
        // are alone, as with the cubes. This is asked again every frame. The flag is not enough,
        // because a level file can set it without showing the embers.
        if (template == ZVKaleidoscope.Cross)
            eye.coversAnother = () => mKaleidoscopeModeEmbers && embers is { gameObject.activeSelf: true };
        return scene;
    }

    private void LoadSpace()
    {
        if (spaceBackground is not null)
            return;
        spaceBackground = game.currentLevel.LoadLevelAsset<ZVSpaceBackground>();
        // Moves the scene to this room's place in the row: room 2 adds twice the offset. It is
        // added to the present position, so it must happen only once, which the check above
        // ensures.
        spaceBackground.transform.x += index * RoomsXOffset;
        spaceBackground.gameObject.SetActive(false);
    }
}
