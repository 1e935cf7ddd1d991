/*
 * Finds the scenarios by reflection, so each needs a constructor without parameters, and runs the
 * one whose exact name is the only argument. Otherwise it lists them, and exits with 1 if there
 * were arguments.
 */
using Zell.Clankers.Bench;

var scenarios = typeof(IScenario).Assembly.GetTypes()
    .Where(type => type.IsClass && type.IsAssignableTo(typeof(IScenario)))
    .Select(type => (IScenario)Activator.CreateInstance(type)!)
    .OrderBy(scenario => scenario.Name, StringComparer.Ordinal)
    .ToArray();

if (args is [var name] && Array.Find(scenarios, scenario => scenario.Name == name) is { } chosen)
{
    chosen.Run();
    return 0;
}

Console.WriteLine(args.Length == 0 ? "Give the name of a scenario to run it:" : $"There is no scenario '{string.Join(' ', args)}'. There are:");
foreach (var scenario in scenarios)
{
    Console.WriteLine($"  {scenario.Name,-14} {scenario.Summary}");
}

return args.Length == 0 ? 0 : 1;
