namespace Zomvara;

/// <summary>Oneshots of one row that are hit at the same time. Each member has its own copy; only the list is shared.</summary>
public struct OneshotFriendGroup
{
    public List<BeatOneshot>? friends;
    public bool hasFreezeshot;

    /// <summary>The freezeshot's, in crotchets.</summary>
    public float delay;
}
