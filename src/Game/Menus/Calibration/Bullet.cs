namespace Zomvara;

/// <summary>Flies so that it reaches the heart four beats after it was made.</summary>
public sealed class Bullet : ZVBase
{
    public const float BeatsToHeart = 4;

    /// <summary>Units a second.</summary>
    public float speed = 100;

    /// <summary>The beat on which the bullet was made, on the clock of the sound.</summary>
    public double birthTime;
    public System.Numerics.Vector3 InitialHeartLeftBorder;

    protected override void OnFrame()
    {
        base.OnFrame();
        var late = conductor.audioPos - (birthTime + BeatsToHeart * conductor.crotchet);
        transform.position = InitialHeartLeftBorder with { X = InitialHeartLeftBorder.X + (float)(speed * late) };
    }
}
