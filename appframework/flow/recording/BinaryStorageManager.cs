/*
 * Turns a tree of states and a log into one byte array for the data folder, and back. SaveLog has
 * SessionDataWriter lay out the data, puts the unpacked length in front and compresses what
 * follows. LoadLog takes the same steps backwards through Read, which ends in SessionDataReader.
 * Nothing is kept between calls.
 */
using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using ICSharpCode.SharpZipLib;
using ICSharpCode.SharpZipLib.BZip2;
using Zell.Engine;

namespace Orvane.Flow;

/// <summary>Packed recordings: the length of the session data as 32 bits, low byte first, then the data, compressed by BZip2.</summary>
public sealed class BinaryStorageManager : IStorageManager
{
    // A few bytes of a damaged file could unpack to more than the machine has.
    private const int MaximumLength = 1 << 24;

    public void SaveLog(List<HierarchyElement> hierarchyElements, LogRecord log, string path)
    {
        var data = SessionDataWriter.Write(new SessionData { Tree = hierarchyElements, Log = log });
        using var file = new MemoryStream();
        Span<byte> length = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(length, data.Length);
        file.Write(length);
        // The packer must be disposed before the array is taken, since closing it writes the last
        // block. It doesn't own the memory stream, which therefore stays open.
        using (var packer = new BZip2OutputStream(file) { IsStreamOwner = false })
        {
            packer.Write(data, 0, data.Length);
        }

        Runtime.Current.DataFolder.Write(path, file.ToArray());
    }

    public bool LoadLog(
        string path, [NotNullWhen(true)] out List<HierarchyElement>? hierarchyElements, [NotNullWhen(true)] out LogRecord? log)
    {
        var session = Runtime.Current.DataFolder.ReadBytes(path) is { } file ? Read(file) : null;
        hierarchyElements = session?.Tree;
        log = session?.Log;
        return session is not null;
    }

    private static SessionData? Read(byte[] file)
    {
        // Fewer than four bytes, a length of zero or less, and one above 16,777,216 are turned
        // down before anything is unpacked.
        if (!BinaryPrimitives.TryReadInt32LittleEndian(file, out var length) || length is <= 0 or > MaximumLength)
        {
            return null;
        }

        try
        {
            using var packed = new BZip2InputStream(new MemoryStream(file, sizeof(int), file.Length - sizeof(int)));
            using var data = new MemoryStream();
            var block = new byte[1 << 16];
            // Unpacks no more than the announced length: for 70,000 bytes, a full first block of
            // 65,536 leaves at most 4,464 to ask for. A stream that ends early ends the loop, and
            // SessionDataReader gets what there is.
            for (int count; data.Length < length && (count = packed.Read(block, 0, (int)Math.Min(block.Length, length - data.Length))) > 0;)
            {
                data.Write(block, 0, count);
            }

            data.Position = 0;
            return SessionDataReader.Read(data);
        }
        catch (Exception exception) when (
            exception is IOException or SharpZipBaseException or FormatException or ArgumentException or IndexOutOfRangeException)
        {
            return null;
        }
    }
}
