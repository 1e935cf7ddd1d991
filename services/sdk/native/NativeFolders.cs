using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Zell.Engine.Storage;

namespace Zell.Vantor.Native;

/// <summary>Where the SDK keeps its files: those that belong to the player, and those that belong to this machine.</summary>
internal sealed record NativeFolders(DataFolder Synced, DataFolder NonSynced)
{
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate(nint logger, nint assert, nint separator, nint cache, nint synced, nint nonSynced, nint assets) =>
        NativeInstance.Guard(() => NativeInstance.Create(
            new NativeFolders(new DataFolder(NativeText.Read(synced)!), new DataFolder(NativeText.Read(nonSynced)!))));
}
