using Zell.Clankers.Backend;

await using var backend = await BackendServer.Start(args);
await backend.Ended;
