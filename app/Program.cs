Console.WriteLine("clankers");
