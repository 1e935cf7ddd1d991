using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Workshop;

/// <summary>Builds the city around a level: houses in rings, taller with distance, water tanks on the near ones, and clouds.</summary>
internal sealed class Skyline(SkylineSource source, ModelBuilder models)
{
    private const float GoldenAngle = 2.39996f;
    private const int Clouds = 11;

    private static readonly string[] HousePaints = ["houseA", "houseB", "houseC", "houseD", "houseE"];

    private readonly List<Part> parts = [];
    private readonly Random random = new(source.Seed);

    /// <param name="roof">The width and depth of the level, which stands on a house of its own.</param>
    public MeshDraft Build(Vector2 roof)
    {
        AddHouse(new Vector2(0, 0), roof - new Vector2(1.6f), -3.4f, HousePaints[0], hasAttic: false);
        for (var i = 0; i < source.Houses; i++)
        {
            AddHouse(i);
        }

        for (var i = 0; i < Clouds; i++)
        {
            AddCloud(i);
        }

        var draft = new MeshDraft();
        models.Add(draft, parts, new PartShaper(Cell: 400, IsRough: true), Matrix4x4.Identity);
        return draft;
    }

    private void AddHouse(int number)
    {
        var ring = MathF.Sqrt((number + 0.5f) / source.Houses);
        var angle = number * GoldenAngle + Between(0, 0.3f);
        var distance = Scalar.Lerp(source.From, source.To, ring);
        var size = new Vector2(Between(20, 40), Between(20, 40));
        var top = -26 + ring * 46 + Between(0, 1) * Between(0, 1) * (30 + 70 * ring);
        var at = new Vector2(MathF.Cos(angle), MathF.Sin(angle) * 0.94f) * distance;
        AddHouse(at, size, top, HousePaints[random.Next(HousePaints.Length)], hasAttic: random.Next(3) > 0);
        if (number % 3 == 0 && distance <= 300)
        {
            AddTank(new Vector3(at.X - size.X * 0.27f, top, at.Y));
        }
    }

    private void AddHouse(Vector2 at, Vector2 size, float top, string paint, bool hasAttic)
    {
        AddBox(paint, new Vector3(size.X, top - source.Street, size.Y), new Vector3(at.X, (top + source.Street) / 2, at.Y), 1.2f);
        if (hasAttic)
        {
            AddBox(paint, new Vector3(size.X * 0.5f, 5, size.Y * 0.5f), new Vector3(at.X + size.X * 0.1f, top + 2, at.Y), 0.6f);
        }
    }

    private void AddBox(string paint, Vector3 size, Vector3 at, float round) =>
        parts.Add(new Part { Shape = ShapeKind.Box, Paint = paint, Size = size, At = at, Round = round });

    private void AddTank(Vector3 roof)
    {
        AddTankPart("wall", new Vector3(6, 6, 6), roof + new Vector3(0, 5.5f, 0), Vector2.One, 16);
        AddTankPart("danger", new Vector3(7, 3, 7), roof + new Vector3(0, 10, 0), Vector2.Zero, 16);
        AddTankPart("ink", new Vector3(0.8f, 3, 0.8f), roof + new Vector3(2, 1.5f, 2), Vector2.One, 7);
    }

    private void AddTankPart(string paint, Vector3 size, Vector3 at, Vector2 top, int around) =>
        parts.Add(new Part { Shape = ShapeKind.Cylinder, Paint = paint, Size = size, At = at, Top = top, Around = around, Round = 0 });

    private void AddCloud(int number)
    {
        var angle = number * 0.571f * MathF.PI + 0.4f;
        var (distance, height, size) = (Between(420, 510), Between(95, 170), Between(20, 36));
        var middle = new Vector3(MathF.Cos(angle) * distance, height, MathF.Sin(angle) * distance);
        var along = new Vector3(-MathF.Sin(angle), 0, MathF.Cos(angle));
        for (var puff = -2; puff <= 2; puff++)
        {
            var width = size * (1 - 0.18f * puff * puff) * Between(0.85f, 1.15f);
            parts.Add(new Part
            {
                Shape = ShapeKind.Ball,
                Paint = "cloud",
                Size = new Vector3(width * 1.5f, width * 1.05f, width * 1.4f),
                At = middle + along * (puff * size * 0.75f) + Vector3.UnitY * (width * 0.2f),
                Turn = new Vector3(0, 90 - angle * (180 / MathF.PI), 0),
                Around = 20,
            });
        }
    }

    private float Between(float low, float high) => low + (high - low) * random.NextSingle();
}
