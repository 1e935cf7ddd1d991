using System.Security.Cryptography;
using System.Text;
using Orvane.Core;
using Zell.Clankers.Codecs;
using Zell.Clankers.Collections;
using Zell.Engine;

namespace Zell.Clankers.Matches;

/// <summary>
/// A short sum of all that the peers of a match must have in common: the version, what goes over the line, the lists by whose places they
/// name things, the templates, and the levels. Who has another one is refused with that reason, instead of playing something else.
/// </summary>
internal static class MatchAgreement
{
    private const int Size = 8;

    internal static byte[] Of(LevelManager levels, GamemodeManager gamemodes, VehicleManager vehicles)
    {
        string[] all =
        [
            ProgramVersion.Numbers,
            .. SnapshotLayout.Describe(),
            .. Runtime.Current.Content.LocateAll("sum of levels", typeof(object)).Select(place => place.Entry.Guid),
            .. levels.GetContentNamesList(),
            .. gamemodes.GetContentNamesList(),
            .. vehicles.Vehicles.SelectMany(vehicle => vehicle.serializedPrefab).Select(template => template.ToString()),
            .. Runtime.Current.Content.LocateAll("templates", typeof(object)).Select(place => $"{place.PrimaryKey} {place.Entry.Guid}")
                .Order(StringComparer.Ordinal),
        ];
        return SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', all)))[..Size];
    }
}
