namespace Zomvara;

/// <summary>The small sign at the end of a row that shows who plays it. It stays away where only one player can be meant.</summary>
public sealed class PlayerMarker(RowEntity patient)
{
    private const float FrameSeconds = 0.12f;

    private Sprite[] frames = [];

    /// <summary>How long the sign has been moving; below 0 while it stands still.</summary>
    private float seconds = -1;

    /// <summary>Takes the sprite of the player, or of the character that plays for the computer.</summary>
    public void Refresh()
    {
        var row = patient.row;
        var sign = patient.characterMarker;
        frames = [];
        seconds = -1;
        sign.visible = GC.twoPlayerMode || row.cpuControlled;
        if (!sign.visible)
            return;
        var name = row.cpuControlled ? row.cpuCharacter.ToString() : row.GetCurrentPlayer().ToString();
        if (RowEntity.markersDict.TryGetValue(name, out var still))
        {
            sign.sprite = still;
            return;
        }
        var found = new List<Sprite>();
        while (RowEntity.markersDict.TryGetValue(name + (found.Count + 1), out var frame))
            found.Add(frame);
        frames = [.. found];
        if (frames.Length > 0)
            sign.sprite = frames[0];
    }

    /// <summary>The computer presses, and the sign moves once.</summary>
    public void PlayPress()
    {
        if (frames.Length > 0)
            seconds = 0;
    }

    public void Update()
    {
        if (seconds < 0)
            return;
        seconds += ZVTime.deltaTimeIndependentPauseAffected;
        var frame = (int)(seconds / FrameSeconds);
        if (frame >= frames.Length)
            seconds = -1;
        patient.characterMarker.sprite = frames[frame % frames.Length];
    }

    /// <summary>The sign fades and hides with the heart, and it is never mirrored, also when its row or the whole room is.</summary>
    public void FollowHeart()
    {
        var sign = patient.characterMarker;
        sign.visible = (GC.twoPlayerMode || patient.cpuControlled) && patient.heart.visible;
        sign.color = sign.color.WithAlpha(patient.heart.sprite.color.a * patient.shaderDataToUse.opacity);
        var pictureIsMirrored = patient.room?.zvCamera.GetFilter("Flip")["_FlipX"] > 0;
        sign.flipX = sign.transform.lossyScale.X < 0 != pictureIsMirrored;
    }
}
