/*
 * Lays out a SessionData in memory as the tree, the directives and the transitions, each list with
 * its count in front. SessionDataReader reads the fields in just this order, so both must change
 * together, and recordings saved before such a change no longer fit.
 */
namespace Orvane.Flow;

/// <summary>Writes the bytes of a packed recording: counts and numbers as 32 bits, texts with their length in front.</summary>
internal sealed class SessionDataWriter
{
    private readonly MemoryStream bytes = new();
    private readonly BinaryWriter writer;

    private SessionDataWriter() => writer = new BinaryWriter(bytes);

    public static byte[] Write(SessionData session)
    {
        var writer = new SessionDataWriter();
        writer.WriteAll(session.Tree, writer.WriteElement);
        writer.WriteAll(session.Log.Directives, writer.WriteDirective);
        writer.WriteAll(session.Log.Transitions, writer.WriteTransition);
        // BinaryWriter passes its values on to the stream as they are written, so no flush is
        // needed before the copy.
        return writer.bytes.ToArray();
    }

    private void WriteAll<T>(List<T> items, Action<T> write)
    {
        // The reader has no other sign of where a list ends; an empty one is just a count of 0.
        writer.Write(items.Count);
        items.ForEach(write);
    }

    private void WriteElement(HierarchyElement element)
    {
        writer.Write(element.Id);
        WriteOptional(element.AssetId);
        WriteOptional(element.InnerStateId);
        writer.Write(element.Name);
        WriteOptional(element.Parent);
        WriteAll(element.Children, writer.Write);
    }

    private void WriteDirective(LogEventDirective directive)
    {
        WriteEvent(directive);
        // The number of the directive is stored, not its name, so renumbering the enum changes
        // what saved recordings mean.
        writer.Write((int)directive.Directive);
        writer.Write(directive.PointName);
        writer.Write(directive.Point);
    }

    private void WriteTransition(LogEventTransition transition)
    {
        WriteEvent(transition);
        writer.Write(transition.OldState);
        writer.Write(transition.NewState);
    }

    private void WriteEvent(LogEvent logEvent)
    {
        writer.Write(logEvent.StateId);
        writer.Write(logEvent.StateName);
        writer.Write(logEvent.TimeStamp);
        writer.Write(logEvent.FrameStamp);
    }

    private void WriteOptional(string? text)
    {
        // One byte says whether a text follows, which keeps null apart from an empty text.
        writer.Write(text is not null);
        if (text is not null)
        {
            writer.Write(text);
        }
    }
}
