using Zell.Clankers.App;

return Game.Run();
