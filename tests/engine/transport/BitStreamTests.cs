using Zell.Engine.Transport;

namespace Zell.Clankers.Tests.Transport;

public class BitStreamTests
{
    [Fact]
    public void EveryKindOfNumberComesBack()
    {
        int[] numbers = [0, 1, -1, 3, -4, 15, 63, 255, -256, 2047, 32767, -40_000, 1_048_575, 1_048_576, int.MaxValue, int.MinValue];
        var writer = new BitWriter(new byte[1000]);
        foreach (var number in numbers)
        {
            writer.WritePackedInt(number);
            writer.WriteUShort((ushort)number);
            writer.WritePackedUInt((uint)number);
            writer.WritePackedIntDelta(number, int.MaxValue);
            writer.WriteUInt((uint)number);
            writer.WriteULong((ulong)number);
            writer.WritePackedUIntDelta((uint)number, 7);
            writer.WriteByte((byte)number);
        }

        var reader = new BitReader(writer.Finish());
        foreach (var number in numbers)
        {
            Assert.Equal(number, reader.ReadPackedInt());
            Assert.Equal((ushort)number, reader.ReadUShort());
            Assert.Equal((uint)number, reader.ReadPackedUInt());
            Assert.Equal(number, reader.ReadPackedIntDelta(int.MaxValue));
            Assert.Equal((uint)number, reader.ReadUInt());
            Assert.Equal((ulong)number, reader.ReadULong());
            Assert.Equal((uint)number, reader.ReadPackedUIntDelta(7));
            Assert.Equal((byte)number, reader.ReadByte());
        }

        Assert.Equal((0, 0, true), (writer.FailedWrites, reader.FailedReads, reader.IsAtEnd));
    }

    [Fact]
    public void WholeNumbersAreLittleEndianAndBeginAtAByte()
    {
        var writer = new BitWriter(new byte[8]);
        writer.WritePackedInt(0);
        writer.WriteUShort(0x1234);
        writer.WriteUInt(0xA1B2C3D4);

        Assert.Equal([0x00, 0x34, 0x12, 0xD4, 0xC3, 0xB2, 0xA1], writer.Finish().ToArray());
    }

    [Fact]
    public void ACopyTriesARecordAndAnotherFillsInACount()
    {
        var writer = new BitWriter(new byte[64]);
        writer.WritePackedInt(5);
        var count = writer;
        writer.WriteUInt(0);
        writer.WritePackedInt(-7);

        var dropped = writer;
        dropped.WritePackedInt(123_456);
        dropped.WriteULong(ulong.MaxValue);
        var kept = writer;
        kept.WritePackedInt(99);
        writer = kept;
        count.WriteUInt(2);

        var reader = new BitReader(writer.Finish());
        Assert.Equal(5, reader.ReadPackedInt());
        Assert.Equal(2u, reader.ReadUInt());
        Assert.Equal(-7, reader.ReadPackedInt());
        Assert.Equal(99, reader.ReadPackedInt());
    }

    [Fact]
    public void WhatDoesNotFitWritesNothingAndIsCounted()
    {
        var writer = new BitWriter(new byte[5]);
        writer.WriteByte(1);
        Assert.False(writer.WriteULong(2));
        Assert.True(writer.WriteUInt(3));
        Assert.False(writer.WritePackedInt(0));

        Assert.Equal((5, 2), (writer.Length, writer.FailedWrites));
        Assert.Equal([1, 3, 0, 0, 0], writer.Finish().ToArray());
    }

    [Fact]
    public void TextsAreShort()
    {
        var writer = new BitWriter(new byte[200]);
        writer.WriteText("Zoë");
        writer.WriteText(new string('ü', 40));
        writer.WriteText("");
        writer.WriteUShort(63);
        writer.WriteBytes(new byte[63]);

        var reader = new BitReader(writer.Finish());
        Assert.Equal(("Zoë", new string('ü', 31), ""), (reader.ReadText(), reader.ReadText(), reader.ReadText()));
        Assert.Equal(0, reader.FailedReads);
        Assert.Equal("", reader.ReadText());
        Assert.Equal(1, reader.FailedReads);
    }

    [Fact]
    public void ReadingPastTheEndGivesZerosForGood()
    {
        var reader = new BitReader([0xFF, 0xFF]);
        Assert.Equal(0u, reader.ReadUInt());
        Assert.Equal(0, reader.ReadPackedInt());
        Assert.Equal(0, reader.ReadByte());
        Assert.Equal(3, reader.FailedReads);
        Assert.True(reader.IsAtEnd);
    }
}
