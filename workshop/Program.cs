using System.Reflection;
using Zell.Clankers.Workshop;
using Zell.Engine.Content;

if (args is not [var sources, var output, .. { Length: <= 1 } level])
{
    Console.Error.WriteLine("workshop <content folder> <output folder> [level in which to look for further drops and jumps]");
    return 2;
}

// Content names classes of every module, also of those that nothing here calls.
foreach (var module in Directory.GetFiles(AppContext.BaseDirectory, "Zell.*.dll"))
{
    Assembly.Load(AssemblyName.GetAssemblyName(module));
}

var mistakes = ContentBuild.Run(sources, output);
Problems.Print(Console.Out, mistakes);
if (mistakes.Count > 0)
{
    return 1;
}

try
{
    Array.ForEach(level, name => LinkProposals.Print(Console.Out, output, name));
    return 0;
}
catch (ContentException mistake)
{
    Console.Error.WriteLine(mistake.Message);
    return 1;
}
