namespace Zell.Engine.Transport;

/// <summary>Why a connection is gone, or never came about. It comes as the one byte of data of its disconnect event.</summary>
public enum Loss : byte
{
    /// <summary>Nothing is heard of the other end any more, or nothing ever was.</summary>
    Silence,

    /// <summary>The other end has closed the connection.</summary>
    Closed,

    /// <summary>The call was refused: there is no place left, or the caller has tried too often.</summary>
    Full,

    /// <summary>The call was refused: the two ends don't have in common what they must.</summary>
    OtherVersion,

    /// <summary>The call was refused: the other end takes only those of certain others.</summary>
    NotInvited,
}
