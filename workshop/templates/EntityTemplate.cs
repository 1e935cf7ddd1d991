using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Workshop;

/// <summary>
/// What makes an entity: <c>{"guid": "...", "components": [{"type": "TeamComponentAuthoring", fields}]}</c>. Where a text of the file
/// says <c>$team</c>, the level that places the template gives the value.
/// </summary>
internal sealed partial class EntityTemplate(SourceFile file)
{
    private static readonly string[] Known = ["guid", "components", "scenery", "vehicle"];

    private readonly string text = Encoding.UTF8.GetString(file.Bytes);

    public SourceFile File => file;

    /// <summary>Whether a level must fill in values; such a template can't be spawned during a match.</summary>
    public bool HasBlanks => Blank().IsMatch(text);

    /// <exception cref="ContentException">Templates don't have such a member.</exception>
    public static void CheckMembers(JsonValue template)
    {
        if (template.Members.FirstOrDefault(member => !Known.Contains(member.Key)) is { Key: { } unknown } other)
        {
            throw other.Value.Error($"A template has no '{unknown}'. It has {string.Join(", ", Known)}.");
        }
    }

    /// <summary>The template with its blanks filled in.</summary>
    /// <param name="placed">Where it is used; nothing for a template without blanks.</param>
    /// <param name="isSecondTwin">The second of two twins is of the other team.</param>
    public JsonValue Fill(PlacedTemplate? placed = null, bool isSecondTwin = false)
    {
        var used = new HashSet<string>();
        var filled = Blank().Replace(text, blank =>
        {
            var name = blank.Groups["name"].Value;
            var value = placed?.Values.GetValueOrDefault(name)
                ?? throw placed?.Json.Error($"'{name}' is missing: '{placed.Template}' asks for it.")
                    ?? file.Json.Error($"${name} stands for nothing.");
            used.Add(name);
            var said = isSecondTwin ? OtherTeam(value.ToString()) : value.ToString();

            // A text that is nothing but the blank becomes the value, whatever it is.
            return blank.Groups["whole"].Success ? said : said.Trim('"');
        });
        foreach (var (name, value) in placed?.Values ?? new Dictionary<string, JsonValue>())
        {
            if (!used.Contains(name))
            {
                throw value.Error($"'{placed!.Template}' has no use for '{name}'.");
            }
        }

        return JsonValue.Parse(Encoding.UTF8.GetBytes(filled), file.Path);
    }

    /// <summary>Makes the entity that is copied whenever one is spawned.</summary>
    public void Bake(EntityBaker baker)
    {
        var entity = baker.Create(Vector3.Zero, Quaternion.Identity);
        baker.Entities.Add<Template>(entity);
        baker.Convert(entity, Fill(), file);
        if (file.Mistakes.Count == 0 && file.Json.Find("vehicle") is { } vehicle)
        {
            file.Try(() => VehicleUpgrade.Apply(baker, entity, vehicle, file.VehicleLevel), vehicle);
        }
    }

    /// <summary>The key of the model that a level shows on the ground where the template stands, if it has one.</summary>
    public string? SceneryOf(Twin<PlacedTemplate> placed) => Fill(placed.Thing, placed.IsSecond).Find("scenery")?.AsText();

    private static string OtherTeam(string value) => value switch { "\"TeamA\"" => "\"TeamB\"", "\"TeamB\"" => "\"TeamA\"", _ => value };

    [GeneratedRegex("""(?<whole>"\$(?<name>\w+)")|\$(?<name>\w+)""")]
    private static partial Regex Blank();
}
