namespace Zell.Halcyon.Net;

/// <summary>
/// The replicated state of one entity at a tick. A record is a struct of whole numbers: first the tick, then 32-bit numbers
/// only, so that <see cref="HcNetSnapshotCodec"/> can send any record as its differences from an older one. Marks on its fields
/// say what need not be sent: <see cref="UnsentAttribute"/>, <see cref="FollowsFromAttribute"/>.
/// </summary>
public interface IHcNetEntitySnapshotData : IHcNetSnapshot;
