using Microsoft.Data.Sqlite;
using Zell.Clankers.Accounts;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Backend.Storage;

namespace Zell.Clankers.Backend.Players;

/// <summary>Keeps what players own in the database. The rules are those of the game.</summary>
internal sealed class AccountTable(GameDatabase database) : IAccountStore
{
    public Account Read(long coreUserId) => database.Read(open => Read(open, coreUserId));

    public Account Change(long coreUserId, Action<Account> change) =>
        database.Change(open => Change(open, coreUserId, change)).GetAwaiter().GetResult();

    /// <summary>Changes an account as a part of something larger.</summary>
    public static Account Change(SqliteConnection open, long coreUserId, Action<Account> change)
    {
        var account = Read(open, coreUserId);
        change(account);
        Write(open, account);
        return account;
    }

    public static void Write(SqliteConnection open, Account account)
    {
        open.Run(
            """
            UPDATE players SET name = ?2, experience = ?3, coins = ?4, toy_boxes = ?5, cogbits = ?6, cogbits_in_bag = ?7, bag_refills_at = ?8
            WHERE id = ?1
            """,
            account.CoreUserId, account.Name, account.Experience, account.Coins, account.ToyBoxes, account.Cogbits, account.CogbitsInBag, account.BagRefillsAt);
        foreach (var (itemType, vehicle) in account.Vehicles)
        {
            open.Run(
                """
                INSERT INTO vehicles (player, item_type, level, parts) VALUES (?1, ?2, ?3, ?4)
                ON CONFLICT DO UPDATE SET level = ?3, parts = ?4 WHERE level <> ?3 OR parts <> ?4
                """,
                account.CoreUserId, itemType, vehicle.Level, vehicle.Parts);
        }
    }

    public static Account Read(SqliteConnection open, long coreUserId)
    {
        var vehicles = open.Rows(
            "SELECT item_type, level, parts FROM vehicles WHERE player = ?1",
            row => (ItemType: row.GetInt64(0), Vehicle: new OwnedVehicle { Level = row.GetInt32(1), Parts = row.GetInt32(2) }),
            coreUserId);
        return open.Rows(
            "SELECT name, experience, coins, toy_boxes, cogbits, cogbits_in_bag, bag_refills_at FROM players WHERE id = ?1",
            row => new Account
            {
                CoreUserId = coreUserId,
                Name = row.GetString(0),
                Experience = row.GetInt32(1),
                Coins = row.GetInt32(2),
                ToyBoxes = row.GetInt32(3),
                Cogbits = row.GetInt32(4),
                CogbitsInBag = row.GetInt32(5),
                BagRefillsAt = row.GetInt64(6),
                Vehicles = vehicles.ToDictionary(owned => owned.ItemType, owned => owned.Vehicle),
            },
            coreUserId).FirstOrDefault() ?? throw new RpcException(RpcException.InvalidParameters, "There is no such player.");
    }
}
