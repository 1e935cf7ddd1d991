using System.Numerics;
using Zell.Engine.Content;

namespace Zell.Engine.Navigation;

/// <summary>A navigation mesh as the content build stores it: whole numbers, lengths in millimetres.</summary>
public sealed class NavigationSurface : DataAsset
{
    /// <summary>Three numbers a vertex.</summary>
    public string vertices = "";

    /// <summary>Three vertices a triangle.</summary>
    public string corners = "";

    /// <summary>The <see cref="Area"/> of each triangle.</summary>
    public string areas = "";

    /// <summary>For each link its two triangles, its area, and left and right of where it starts and lands.</summary>
    public string links = "";

    public NavigationMesh Mesh { get; private set; } = null!;

    /// <summary>What <see cref="Mesh"/> is read from.</summary>
    public static NavigationSurface Of(NavigationMesh mesh) => new()
    {
        vertices = Write(mesh.Vertices.ToArray().SelectMany(Whole)),
        corners = Write(mesh.Corners.ToArray()),
        areas = Write(mesh.Areas.ToArray().Select(area => (int)area)),
        links = Write(mesh.Links.ToArray().SelectMany(link => (IEnumerable<int>)
        [
            link.From, link.To, (int)link.Area,
            .. Whole(link.TakeOff.Left), .. Whole(link.TakeOff.Right), .. Whole(link.Landing.Left), .. Whole(link.Landing.Right),
        ])),
        Mesh = mesh,
    };

    protected override void OnLoaded()
    {
        var stored = Read(links).Chunk(15).Select(link => new Link(
            link[0], link[1], (Area)link[2], new Stretch(Point(link, 3), Point(link, 6)), new Stretch(Point(link, 9), Point(link, 12))));
        Mesh = new NavigationMesh(
            [.. Read(vertices).Chunk(3).Select(vertex => Point(vertex, 0))],
            Read(corners),
            [.. Read(areas).Select(area => (Area)area)],
            stored);
    }

    private static string Write(IEnumerable<int> numbers) => string.Join(' ', numbers);

    private static int[] Read(string numbers) =>
        [.. numbers.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(number => int.Parse(number, null))];

    private static int[] Whole(Vector3 point) =>
        [(int)MathF.Round(point.X * 1000), (int)MathF.Round(point.Y * 1000), (int)MathF.Round(point.Z * 1000)];

    private static Vector3 Point(int[] numbers, int at) => new Vector3(numbers[at], numbers[at + 1], numbers[at + 2]) / 1000;
}
