namespace Zomvara;

/// <summary>A test bed for afterimages. It has neither song nor rows, and waits for somebody to take pictures of the first room.</summary>
public sealed class Level_AfterimageTest : LevelBase
{
    private const int Pictures = 4;

    public Afterimages images = null!;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        images = Afterimages.Make(Pictures, filmedRoom: 0, shownInRoom: 1);
        images.fadeTimeSeconds = 1;
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        if (conductor.barNumber == 1)
            conductor.PlayNoSong();
    }

    /// <summary>Shows the first room as it is now in the second one, where it fades.</summary>
    [LevelCall]
    public void PasteCurrentFrame() => images.PasteCurrentFrame();
}
