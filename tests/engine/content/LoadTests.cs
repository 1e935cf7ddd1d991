using Zell.Engine.Content;

namespace Zell.Clankers.Tests.Content;

public sealed class LoadTests : ContentFixture
{
    [Fact]
    public void ALoadEndsInTheNextFrameAndTellsEverybodyWhoStillWantsToKnow()
    {
        Write("Engine1", "engines/small", """{"type": "Engine1", "power": 3}""");
        var content = Open();
        var told = new List<string>();
        var load = content.Load<Engine1>("engines/small");
        load.Completed += _ => told.Add("early");
        Assert.False(load.IsDone);

        Runtime.RunFrame(0);
        Assert.Equal(LoadStatus.Succeeded, load.Status);
        Assert.Equal(3, load.Result!.Power);
        Assert.Equal("small", load.Result.Name);
        load.Completed += _ => told.Add("late");
        Assert.Equal(["early"], told);
        Runtime.RunFrame(0);
        Assert.Equal(["early", "late"], told);

        load.Completed += _ => told.Add("too late");
        load.Release();
        Runtime.RunFrame(0);
        Assert.Equal(["early", "late"], told);
        Assert.False(load.IsValid);
    }

    [Fact]
    public void ContentIsFoundByGuidReferenceAndLabelAndIsThereOnce()
    {
        Write("Engine1", "small", """{"power": 1}""", "all");
        Write("Engine1", "big", """{"power": 9}""", "all");
        Write("Car", "car", """{"engine": "big", "spare": ["small", "guid of big"]}""", "all");
        var content = Open();
        var car = content.Load<Car>("car").Now();
        Assert.Same(content.Load<Engine1>(new ContentReference("guid of big")).Now(), car.Engine);
        Assert.Equal([1, 9], car.Spare.Select(engine => engine.Power));
        Assert.Equal([1, 9], content.LoadAll<Engine1>("all").Now().Select(engine => engine.Power));
        Assert.Equal("big", content.LocateAll("guid of big", typeof(Engine1)).Single().PrimaryKey);
    }

    [Fact]
    public void WhatNobodyHoldsAnyMoreGoes()
    {
        Write("Engine1", "engine", "{}");
        Write("Car", "car", """{"engine": "engine"}""");
        var content = Open();
        var car = content.Load<Car>("car");
        var engine = content.Load<Engine1>("engine");
        var before = engine.Now();
        car.Now();
        engine.Release();
        Assert.Same(before, content.Load<Engine1>("engine").Now());
        content.Load<Car>("car").Release();
        Assert.Same(car.Result, content.Load<Car>("car").Now());
    }

    [Theory]
    [InlineData("nothing", "No content has the key 'nothing'.")]
    [InlineData("engine", "'engine' is a Engine1, not a Car.")]
    [InlineData("broken", "broken.json, line 2: '}' is invalid after a property name. Expected a ':'.")]
    [InlineData("odd", "odd.json, line 2: Car has no 'wings'. It has 'Name', 'Engine', 'Spare'.")]
    [InlineData("lost", "lost.json, line 1: No content has the key 'gone'.")]
    [InlineData("gone file", "'gone file' can't be read from gone file.json")]
    [InlineData("unknown", "'unknown' is a 'Spaceship', and nothing here can read that.")]
    [InlineData("circle", "circle.json, line 1: Content needs itself: circle -> circle.")]
    public void AFailedLoadNamesWhatIsWrong(string key, string message)
    {
        Write("Engine1", "engine", "{}");
        Write("Car", "broken", "{\n\"engine\"}");
        Write("Car", "odd", "{\n\"wings\": 2}");
        Write("Car", "lost", """{"spare": ["engine", "gone"]}""");
        Write("Car", "gone file", "{}");
        Write("Spaceship", "unknown", "{}");
        Write("Car2", "circle", """{"next": "circle"}""");
        File.Delete(Path.Combine(Folder, "gone file.json"));
        var content = Open();
        var load = key == "circle" ? (LoadOperation)content.Load<Car2>(key) : content.Load<Car>(key);
        Runtime.RunFrame(0);
        Assert.Equal(LoadStatus.Failed, load.Status);
        Assert.StartsWith(message, TakeErrors().Single());
    }

    [Fact]
    public void EveryOwnerMayTakeHisOwnCopy()
    {
        Write("Engine1", "engine", "{}");
        Write("Car", "car", """{"spare": ["engine"]}""");
        var car = Open().Load<Car>("car").Now();
        var own = car.Copy<Car>();
        own.Spare.Clear();
        Assert.Single(car.Spare);
        Assert.Equal(car.Guid, own.Guid);
    }

    public sealed class Engine1 : DataAsset
    {
        public int Power;
    }

    public sealed class Car : DataAsset
    {
        public Engine1? Engine;
        public List<Engine1> Spare = [];
    }

    public sealed class Car2 : DataAsset
    {
        public Car2? Next;
    }
}
