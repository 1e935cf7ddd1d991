using System.Reflection;
using Zell.Clankers.Workshop;

if (args is not [var sources, var output])
{
    Console.Error.WriteLine("workshop <content folder> <output folder>");
    return 2;
}

// Content names classes of every module, also of those that nothing here calls.
foreach (var module in Directory.GetFiles(AppContext.BaseDirectory, "Zell.*.dll"))
{
    Assembly.Load(AssemblyName.GetAssemblyName(module));
}

var mistakes = ContentBuild.Run(sources, output);
Problems.Print(Console.Out, mistakes);
return mistakes.Count == 0 ? 0 : 1;
