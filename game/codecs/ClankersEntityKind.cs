using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>A replicated kind that lists the fields that travel.</summary>
/// <inheritdoc/>
public abstract class ClankersEntityKind<TEntity, TSnapshot, TSpawnRequest>(int capacity)
    : HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest>(capacity)
    where TEntity : struct, IComponent
    where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
{
    protected sealed override void Save(Row entity, ref TSnapshot snapshot, HcNetReferenceResolver references) =>
        Copy(entity, ref snapshot, new FieldCopier(isSaving: true, references));

    protected sealed override void Apply(Row entity, in TSnapshot snapshot, HcNetReferenceResolver references)
    {
        var source = snapshot;
        Copy(entity, ref source, new FieldCopier(isSaving: false, references));
    }

    /// <summary>Names the field of a component and its place in the record, one pair after the other.</summary>
    protected abstract void Copy(Row entity, ref TSnapshot snapshot, FieldCopier fields);
}
