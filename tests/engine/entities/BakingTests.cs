using System.Numerics;
using System.Text;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public class BakingTests
{
    static BakingTests() => ComponentType.Register(typeof(BakingTests).Assembly);

    [Fact]
    public void WhatIsWrittenComesBackAndMovesOn()
    {
        var baked = new EntityManager();
        baked.Destroy(baked.Create());
        var target = baked.Create();
        baked.Add(target, new Number { Value = 9 });
        var source = baked.Create();
        var dead = baked.Create();
        baked.Destroy(dead);
        baked.Add<Tag>(source);
        baked.Add(source, new Link { Odd = true, Seat = new Seat(3, target), Other = source });
        baked.AddBuffer<Item>(source).AddRange([new Item { Value = 5, Owner = target }, new Item { Owner = dead }]);
        baked.Add(source, new Kitchen { Colour = Colour.Blue, Recipe = new Recipe("soup", [0, 0.25f, 1]) });
        baked.Add(source, new Place { Position = new Vector3(0.1f, float.PositiveInfinity, -1e-7f), Rotation = Quaternion.Identity });
        var text = Baking.Write(baked);

        var (staging, world) = (new EntityManager(), new EntityManager());
        world.Create();
        Baking.Read(staging, text);
        var moved = world.MoveFrom(staging);

        Assert.Equal((0, 2, 3), (staging.Count, moved.Length, world.Count));
        var owner = world.SingletonEntity<Link>();
        var link = world.Read<Link>(owner);
        Assert.Equal((true, 3, owner), (link.Odd, link.Seat.Number, link.Other));
        Assert.Equal(9, world.Read<Number>(link.Seat.Guest).Value);
        Assert.Equal([new Item { Value = 5, Owner = link.Seat.Guest }, default], world.Buffer<Item>(owner).Span.ToArray());
        Assert.True(world.Has<Tag>(owner));
        var kitchen = world.Read<Kitchen>(owner);
        Assert.Equal((Colour.Blue, "soup", 1.25f), (kitchen.Colour, kitchen.Recipe!.Name, kitchen.Recipe.Total));
        Assert.Equal(new Vector3(0.1f, float.PositiveInfinity, -1e-7f), world.Read<Place>(owner).Position);
        Assert.Equal(Quaternion.Identity, world.Read<Place>(owner).Rotation);
        Assert.Equal(Encoding.UTF8.GetString(text), Encoding.UTF8.GetString(Baking.Write(Reread(text))));
    }

    [Theory]
    [InlineData("""[{"Entity": 1, "Number": {"Value": "many"}}]""", "Number.Value")]
    [InlineData("""[{"Entity": 1, "Number": {"Amount": 1}}]""", "Amount")]
    [InlineData("""[{"Entity": 1, "Vanished": {}}]""", "there is no component Vanished")]
    [InlineData("""[{"Entity": 1, "Place": {"Position": [1, 2]}}]""", "Place.Position")]
    [InlineData("""[{"Entity": 1, "Number": {}}, {"Entity": 1}]""", "has the number 1")]
    [InlineData("""[{"Entity": 1}, {"Number": {}}]""", "no number")]
    [InlineData("""[{"Entity": 1, "Number": {}}""", "line 1")]
    [InlineData("", "roof.json")]
    public void AFaultyTextSaysWhereAndLeavesNothingBehind(string text, string expected)
    {
        var world = new EntityManager();

        var error = Assert.Throws<InvalidDataException>(() => Baking.Read(world, Encoding.UTF8.GetBytes(text), "roof.json"));

        Assert.StartsWith("roof.json, line 1: ", error.Message, StringComparison.Ordinal);
        Assert.Contains(expected, error.Message, StringComparison.Ordinal);
        Assert.Equal(0, world.Count);
    }

    [Fact]
    public void ATypeKeepsItsHash()
    {
        Assert.Equal(Component<Number>.Type, ComponentType.Named("Number"));
        Assert.Equal("Item[]", Component<Buffer<Item>>.Type.Name);
        Assert.Equal(5355787867036643078UL, Component<Number>.Type.StableHash);
    }

    private static EntityManager Reread(byte[] text)
    {
        var entities = new EntityManager();
        Baking.Read(entities, text);
        return entities;
    }
}
