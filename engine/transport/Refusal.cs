namespace Zell.Engine.Transport;

/// <summary>Why a call was not taken. It comes as the one byte of data of the caller's disconnect event.</summary>
public enum Refusal : byte
{
    /// <summary>There is no place left, or the caller has tried too often.</summary>
    Full,

    /// <summary>The two ends don't have in common what they must.</summary>
    Stranger,
}
