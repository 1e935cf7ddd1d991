/*
 * Turns a world into JSON text, and such text into a list of BakedEntity. Write works on a renamed
 * copy, so that the text has running numbers while the given world keeps its own names. Read only
 * parses: the names in its result are the numbers of the text, and Baking creates the entities and
 * renames them.
 */
using System.Buffers;
using System.Text;
using System.Text.Json;
using Zell.Engine.Content;

namespace Zell.Engine.Entities;

/// <summary>An entity as text has it.</summary>
internal sealed record BakedEntity(Entity Name, Dictionary<ComponentType, object> Components);

/// <summary>The text form of entities, one component a line so that it reads well in a comparison.</summary>
internal static class BakedText
{
    private const string NumberMember = "Entity";

    /// <summary>What text names by a number.</summary>
    internal static Entity Numbered(int number) => new(number, 1);

    internal static byte[] Write(EntityManager entities)
    {
        var renamed = new EntityManager();
        EntityManager.Copy(entities, renamed);
        var living = renamed.Tables.Where(table => table.Count > 0 && !table.IsDestroyed).ToArray();
        // Numbers run from 1 across the living tables: two tables with 2 and 1 rows give 1, 2 and
        // 3. Take leaves out the spare capacity of the array.
        var numbers = living.SelectMany(table => table.Entities.Take(table.Count)).Index()
            .ToDictionary(entry => entry.Item, entry => Numbered(entry.Index + 1));
        // References to entities without a number, such as destroyed ones, become null. The loop
        // below still looks numbers up by the old names in Entities, so Rename must leave those
        // alone.
        renamed.Rename(numbers);

        var text = new ArrayBufferWriter<byte>();
        foreach (var table in living)
        {
            for (var row = 0; row < table.Count; row++)
            {
                Put(text.WrittenCount == 0 ? "[\n" : ",\n");
                Put($"{{\"{NumberMember}\": {numbers[table.Entities[row]].Index}");
                // Sorting by name gives the same order in every run, which the types' Index would
                // not.
                foreach (var type in table.Types.OrderBy(type => type.Name, StringComparer.Ordinal))
                {
                    Put($",\n \"{type.Name}\": ");
                    text.Write(JsonSerializer.SerializeToUtf8Bytes(type.Get(table.ColumnOf(type), row), type.TextType, BakedJson.Options));
                }

                Put("}");
            }
        }

        Put(text.WrittenCount == 0 ? "[]\n" : "\n]\n");
        return text.WrittenSpan.ToArray();

        void Put(string piece) => Encoding.UTF8.GetBytes(piece, text);
    }

    internal static List<BakedEntity> Read(ReadOnlySpan<byte> text, string source)
    {
        var entities = new List<BakedEntity>();
        var names = new HashSet<Entity>();
        var reader = new Utf8JsonReader(text);
        var component = "";
        try
        {
            if (!reader.Read() || reader.TokenType != JsonTokenType.StartArray)
            {
                throw new JsonException("A list of entities is expected.");
            }

            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            {
                var entity = ReadEntity(ref reader, ref component);
                entities.Add(names.Add(entity.Name) ? entity : throw new JsonException($"Another one has the number {entity.Name.Index}."));
            }

            return entities;
        }
        catch (Exception exception)
        {
            var line = text[..(int)reader.TokenStartIndex].Count((byte)'\n') + 1;
            var member = exception is JsonException { Path: { } path } ? path.TrimStart('$') : "";
            // Cuts off the path and position that the serializer appends, since the new exception
            // carries its own.
            var reason = exception.Message.Split(" Path: ")[0].Split(" LineNumber: ")[0];
            throw new ContentException(source, line, 1, $"{component}{member}: {reason}", exception);
        }
    }

    private static BakedEntity ReadEntity(ref Utf8JsonReader reader, ref string component)
    {
        if (reader.TokenType != JsonTokenType.StartObject)
        {
            throw new JsonException("An entity is an object.");
        }

        var name = Entity.Null;
        var components = new Dictionary<ComponentType, object>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            component = reader.GetString()!;
            if (component == NumberMember)
            {
                reader.Read();
                name = Numbered(reader.GetInt32());
            }
            else
            {
                var type = ComponentType.Named(component);
                // Deserialize steps from the member name to the value by itself, so no Read comes
                // first as it does for the number.
                var value = JsonSerializer.Deserialize(ref reader, type.TextType, BakedJson.Options);
                // Add throws when the entity has the same component twice.
                components.Add(type, value ?? throw new JsonException("The value is missing."));
            }
        }

        // Errors from here on, including the duplicate number that Read finds, concern the entity
        // and not its last component.
        component = "Entity";
        return name.IsNull ? throw new JsonException("It has no number.") : new BakedEntity(name, components);
    }
}
