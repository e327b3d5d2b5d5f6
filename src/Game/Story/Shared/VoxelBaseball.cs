namespace Zomvara;

/// <summary>A huge baseball that turns behind a room's rows and swells with the music, or small ones that fall there.</summary>
public sealed class VoxelBaseball(int room) : ZVClass
{
    private const float SizeInSilence = 1.5f;
    private const float SizeAtFullLoudness = 2.5f;

    private bool ballInited;
    private float fallingBaseballsBaseSpd = -1;

    /// <summary>Makes the ball, hidden. Its many boxes take too long for a frame of the song, so levels call this while they load.</summary>
    public void Preload() => game.rooms[room].PreloadTheme(ZVTheme.FloatingHeart);

    public void ToggleBaseball(bool on)
    {
        var model = Show(on);
        if (on)
        {
            model.SetFallingBaseballs(false);
            model.SetVoxelMode(RotatingVoxelMode.Baseball);
        }
        if (ballInited)
            return;
        ballInited = true;
        var startScale = model.baseballPivot.localScale;
        scrVolumeTracker.Add(
            size =>
            {
                if (model.gameObject.activeInHierarchy)
                    model.baseballPivot.localScale = startScale * size;
            },
            SizeInSilence,
            SizeAtFullLoudness
        );
    }

    public void ToggleFallingBaseballs(bool on)
    {
        var model = Show(on);
        if (!on)
            return;
        model.baseball.SetActive(false);
        model.SetFallingBaseballs(true);
    }

    /// <param name="percent">Of the speed that they have by themselves.</param>
    public void SetFallingBaseballsSpeed(float percent)
    {
        var falling = game.rooms[room].voxelObj?.fallingBaseballs.GetComponent<ParticleSystem>();
        if (falling is null)
            return;
        if (fallingBaseballsBaseSpd == -1)
            fallingBaseballsBaseSpd = falling.simulationSpeed;
        falling.simulationSpeed = fallingBaseballsBaseSpd * percent / 100;
    }

    private ZVRotatingVoxel Show(bool on)
    {
        game.rooms[room].rotatingVoxelMode = on;
        return game.rooms[room].voxelObj!;
    }
}
