/*
 * Rebuilds a SessionData from a stream: the tree first, then the directives, then the transitions.
 * The bytes hold neither field names nor a version, so the order of the reads is the format, and a
 * change here needs the same one in SessionDataWriter. Lists go through ReadAll, which calls one
 * of the item methods for each item.
 */
namespace Orvane.Flow;

/// <summary>Reads what <see cref="SessionDataWriter"/> writes.</summary>
internal sealed class SessionDataReader
{
    private readonly BinaryReader reader;

    private SessionDataReader(Stream bytes) => reader = new BinaryReader(bytes);

    /// <exception cref="IOException">The bytes end too early.</exception>
    /// <exception cref="FormatException">They are no recording.</exception>
    public static SessionData Read(Stream bytes)
    {
        var reader = new SessionDataReader(bytes);
        // Initializers run in the order in which they are written, so moving one of these lines
        // would read the wrong bytes. The same holds for ReadElement.
        var session = new SessionData
        {
            Tree = reader.ReadAll(reader.ReadElement),
            Log = new LogRecord { Directives = reader.ReadAll(reader.ReadDirective), Transitions = reader.ReadAll(reader.ReadTransition) },
        };
        return session;
    }

    private List<T> ReadAll<T>(Func<T> read)
    {
        // The count is only believed as far as there are items.
        var items = new List<T>();
        // A count of 2 reads two items and 0 none, while -1 throws in the first pass. The list
        // grows with the items read, so a huge count in a short stream ends in an
        // EndOfStreamException, not in a huge allocation.
        for (var left = reader.ReadInt32(); left != 0; left--)
        {
            items.Add(left > 0 ? read() : throw new FormatException("A count is negative."));
        }

        return items;
    }

    private HierarchyElement ReadElement() => new()
    {
        Id = reader.ReadString(),
        AssetId = ReadOptional(),
        InnerStateId = ReadOptional(),
        Name = reader.ReadString(),
        Parent = ReadOptional(),
        Children = ReadAll(reader.ReadString),
    };

    private LogEventDirective ReadDirective()
    {
        var directive = ReadEvent(new LogEventDirective());
        directive.Directive = (State.Directive)reader.ReadInt32();
        directive.PointName = reader.ReadString();
        directive.Point = reader.ReadInt32();
        return directive;
    }

    private LogEventTransition ReadTransition()
    {
        var transition = ReadEvent(new LogEventTransition());
        transition.OldState = reader.ReadString();
        transition.NewState = reader.ReadString();
        return transition;
    }

    /// <summary>
    /// Fills the fields that both kinds of event begin with and returns the same object under its
    /// own type.
    /// </summary>
    private T ReadEvent<T>(T logEvent)
        where T : LogEvent
    {
        logEvent.StateId = reader.ReadString();
        logEvent.StateName = reader.ReadString();
        logEvent.TimeStamp = reader.ReadSingle();
        logEvent.FrameStamp = reader.ReadInt32();
        return logEvent;
    }

    private string? ReadOptional() => reader.ReadBoolean() ? reader.ReadString() : null;
}
