using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class TemplateTests
{
    [Theory]
    [InlineData("10000000000000000000000000000000", 1, 0)]
    [InlineData("01000000000000000000000000000000", 16, 0)]
    [InlineData("00000000-1000-0000-0000-000000000000", 0, 1)]
    [InlineData("fEdcBa98000000000000000000000000", 0x89ABCDEF, 0)]
    [InlineData("1000000000000000000000000000000", 0, 0)]
    [InlineData("g0000000000000000000000000000000", 0, 0)]
    [InlineData("1-0000000000000000000000000000000000", 0, 0)]
    public void TheFirstDigitOfEachEightCountsLeast(string text, uint x, uint y) =>
        Assert.Equal(new Hash128(x, y, 0, 0), Hash128Utility.GuidToHash128(text));

    [Fact]
    public void PeersNumberTheSameTemplatesAlikeInWhateverOrderTheyCame()
    {
        Hash128[] guids = [.. Enumerable.Range(1, 9).Select(number => new Hash128((uint)number * 0x9E3779B9, 0, 7, 0))];
        var (server, client) = (new EntityManager(), new EntityManager());
        foreach (var guid in guids)
        {
            AddTemplate(server, guid);
        }

        foreach (var guid in guids.Reverse())
        {
            AddTemplate(client, guid);
        }

        var served = new HcEntityPrefabLocator<Coin>(server).BuildIndexGuidEntityMappings();
        var received = new HcEntityPrefabLocator<Coin>(client).BuildIndexGuidEntityMappings();

        Assert.Equal(served.GuidToIndexMap.OrderBy(entry => entry.Value), received.GuidToIndexMap.OrderBy(entry => entry.Value));
        Assert.Equal(Enumerable.Range(0, 9), served.IndexToEntityMap.Keys.Order());
        Assert.True(guids.MinBy(guid => guid.ShortHash).ShortHash < 0);
        Assert.Equal(0, served.GuidToIndexMap[guids.MinBy(guid => guid.ShortHash)]);
        Assert.All(guids, guid =>
            Assert.Equal(guid, client.Read<Coin>(received.IndexToEntityMap[received.GuidToIndexMap[guid]]).prefabGuid));
    }

    [Fact]
    public void OnlyTemplatesAreFound()
    {
        var entities = new EntityManager();
        var locator = new HcEntityPrefabLocator<Coin>(entities);
        var (gold, silver) = (new Hash128(1, 0, 0, 0), new Hash128(2, 0, 0, 0));
        entities.Add(entities.Create(), new Coin { prefabGuid = gold });
        Assert.Equal(Entity.Null, locator.GetFirstPrefabEntity());
        Assert.Equal(Entity.Null, locator.FindPrefabEntity(gold));

        var template = AddTemplate(entities, gold);
        Assert.Equal(template, locator.GetFirstPrefabEntity());
        Assert.Equal(template, locator.FindPrefabEntity(gold));
        Assert.Equal(
            new Dictionary<int, Entity> { [5] = template },
            locator.BuildIndexGuidEntityMappings(new Dictionary<Hash128, int> { [gold] = 5, [silver] = 6 }).IndexToEntityMap);
    }

    [Fact]
    public void BakedTextKeepsTheIdentity()
    {
        ComponentType.Register(typeof(Coin).Assembly);
        var (built, loaded) = (new EntityManager(), new EntityManager());
        AddTemplate(built, new Hash128(0x12345678, 0, 9, 0xF0000000));

        var text = Baking.Write(built);
        Baking.Read(loaded, text);

        var template = new HcEntityPrefabLocator<Coin>(loaded).GetFirstPrefabEntity();
        Assert.Equal(new Hash128(0x12345678, 0, 9, 0xF0000000), loaded.Read<Coin>(template).prefabGuid);
    }

    private static Entity AddTemplate(EntityManager entities, Hash128 guid)
    {
        var template = entities.Create();
        entities.Add<Template>(template);
        new CoinAuthoring { prefabGuid = guid }.Convert(template, entities, null!);
        return template;
    }

    public struct Coin : IComponent, IHcEntityPrefabReference
    {
        public Hash128 prefabGuid;

        Hash128 IHcEntityPrefabReference.PrefabGuid
        {
            readonly get => prefabGuid;
            set => prefabGuid = value;
        }
    }

    private sealed class CoinAuthoring : HcEntityAuthoring<Coin>;
}
