using Zell.Clankers.Workshop;

if (args is not [var sources, var output])
{
    Console.Error.WriteLine("workshop <content folder> <output folder>");
    return 2;
}

var mistakes = ContentBuild.Run(sources, output);
Problems.Print(Console.Out, mistakes);
return mistakes.Count == 0 ? 0 : 1;
