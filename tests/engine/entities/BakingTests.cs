using System.Numerics;
using System.Text;
using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public class BakingTests
{
    [Fact]
    public void WhatIsWrittenComesBackAndMovesOn()
    {
        var baked = new EntityManager();
        baked.Destroy(baked.Create());
        var target = baked.Create();
        baked.Add(target, new Spoon { Value = 9 });
        var source = baked.Create();
        var dead = baked.Create();
        baked.Destroy(dead);
        baked.Add<Salted>(source);
        baked.Add(source, new Seating { Odd = true, Seat = new Seat(3, target), Other = source });
        baked.AddBuffer<Dish>(source).AddRange([new Dish { Value = 5, Owner = target }, new Dish { Owner = dead }]);
        baked.Add(source, new Kitchen { Colour = Colour.Blue, Recipe = new Recipe("soup", [0, 0.25f, 1]) });
        baked.Add(source, new Shelf { Position = new Vector3(0.1f, float.PositiveInfinity, -1e-7f), Rotation = Quaternion.Identity });
        var text = Baking.Write(baked);

        var (staging, world) = (new EntityManager(), new EntityManager());
        world.Create();
        Baking.Read(staging, text);
        var moved = world.MoveFrom(staging);

        Assert.Equal((0, 2, 3), (staging.Count, moved.Length, world.Count));
        var owner = world.SingletonEntity<Seating>();
        var link = world.Read<Seating>(owner);
        Assert.Equal((true, 3, owner), (link.Odd, link.Seat.Number, link.Other));
        Assert.Equal(9, world.Read<Spoon>(link.Seat.Guest).Value);
        Assert.Equal([new Dish { Value = 5, Owner = link.Seat.Guest }, default], world.Buffer<Dish>(owner).Span.ToArray());
        Assert.True(world.Has<Salted>(owner));
        var kitchen = world.Read<Kitchen>(owner);
        Assert.Equal((Colour.Blue, "soup", 1.25f), (kitchen.Colour, kitchen.Recipe!.Name, kitchen.Recipe.Total));
        Assert.Equal(new Vector3(0.1f, float.PositiveInfinity, -1e-7f), world.Read<Shelf>(owner).Position);
        Assert.Equal(Quaternion.Identity, world.Read<Shelf>(owner).Rotation);
        Assert.Equal(Encoding.UTF8.GetString(text), Encoding.UTF8.GetString(Baking.Write(Reread(text))));
    }

    [Theory]
    [InlineData("""[{"Entity": 1, "Spoon": {"Value": "many"}}]""", "Spoon.Value")]
    [InlineData("""[{"Entity": 1, "Spoon": {"Amount": 1}}]""", "Amount")]
    [InlineData("""[{"Entity": 1, "Vanished": {}}]""", "there is no component Vanished")]
    [InlineData("""[{"Entity": 1, "Shelf": {"Position": [1, 2]}}]""", "Shelf.Position")]
    [InlineData("""[{"Entity": 1, "Spoon": {}}, {"Entity": 1}]""", "has the number 1")]
    [InlineData("""[{"Entity": 1}, {"Spoon": {}}]""", "no number")]
    [InlineData("""[{"Entity": 1, "Spoon": {}}""", "line 1")]
    [InlineData("", "roof.json")]
    public void AFaultyTextSaysWhereAndLeavesNothingBehind(string text, string expected)
    {
        var world = new EntityManager();

        var error = Assert.Throws<ContentException>(() => Baking.Read(world, Encoding.UTF8.GetBytes(text), "roof.json"));

        Assert.StartsWith("roof.json, line 1: ", error.Message, StringComparison.Ordinal);
        Assert.Contains(expected, error.Message, StringComparison.Ordinal);
        Assert.Equal(0, world.Count);
    }

    [Fact]
    public void ATypeKeepsItsHash()
    {
        Assert.Equal(typeof(Spoon), ComponentType.Named("Spoon").Type);
        Assert.Equal("Dish[]", Component<Buffer<Dish>>.Type.Name);
        Assert.Equal(14026374222711161724UL, Component<Spoon>.Type.StableHash);
    }

    /// <summary>Baked text has short names.</summary>
    [Fact]
    public void NoTwoComponentsOfTheGameShareAName()
    {
        var types = ContentTypes.ReferredParts().Where(part => part != typeof(BakingTests).Assembly).SelectMany(part => part.GetTypes());
        var components = types.Where(type => !type.IsAbstract && (type.IsAssignableTo(typeof(IComponent)) || type.IsAssignableTo(typeof(IBufferElement))));

        Assert.Empty(components.GroupBy(type => type.Name).Where(group => group.Count() > 1).SelectMany(group => group));
    }

    private static EntityManager Reread(byte[] text)
    {
        var entities = new EntityManager();
        Baking.Read(entities, text);
        return entities;
    }
}
