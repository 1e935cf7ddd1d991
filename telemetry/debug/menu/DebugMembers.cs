using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Debugging;

/// <summary>
/// The marked members of all objects that are registered with the running engine: what developers see in their menu, and what they
/// and scripts call by name.
/// </summary>
public sealed class DebugMembers
{
    private const BindingFlags Any =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy;

    private static readonly ConditionalWeakTable<Runtime, DebugMembers> Engines = [];
    private static readonly ConcurrentDictionary<Type, MemberInfo[]> Marked = new();

    private readonly List<CMDWidget> widgets = [];
    private readonly List<DebugCommand> commands = [];

    private DebugMembers() => Add(typeof(CMDDefaultCommands));

    public static DebugMembers Current => Engines.GetValue(Runtime.Current, _ => new DebugMembers());

    /// <summary>Raised when objects come or go.</summary>
    public event Action? Changed;

    /// <summary>Whether the menu was opened: whoever plays without it is no developer, even from source.</summary>
    public bool WereShown { get; set; }

    /// <summary>By their order.</summary>
    public IEnumerable<CMDWidget> Widgets => widgets.OrderBy(widget => widget.ShowOrder);

    public IReadOnlyList<DebugCommand> Commands => commands;

    /// <summary>Shows an object's marked members until it is removed; of a class the static ones.</summary>
    public void Add(object owner)
    {
        var type = owner as Type ?? owner.GetType();
        var members = Marked.GetOrAdd(type, Find);
        foreach (var member in members)
        {
            foreach (var mark in member.GetCustomAttributes(inherit: true))
            {
                Add(owner == (object)type ? null : owner, member, mark);
            }
        }

        Tell(members.Length > 0);
    }

    public void Remove(object owner) =>
        Tell(widgets.RemoveAll(widget => widget.ObjectInstance == owner) + commands.RemoveAll(command => command.Owner == owner) > 0);

    /// <summary>Whether some object answers to the name at the start of the line, with as many arguments.</summary>
    public bool CanExecute(string commandLine) => Find(Split(commandLine)) is not null;

    /// <summary>
    /// Calls a method by name, with its arguments behind it. Of several objects the last registered answers: states register when they
    /// are entered.
    /// </summary>
    /// <returns>What the method gave; a step routine is the caller's to run.</returns>
    /// <exception cref="ArgumentException">Nobody answers to that name.</exception>
    /// <exception cref="FormatException">An argument is none of its kind.</exception>
    public object? Execute(string commandLine)
    {
        var words = Split(commandLine);
        var command = Find(words) ?? throw new ArgumentException($"Nobody answers to '{commandLine}'.");
        return command.Run(words.AsSpan(1));
    }

    /// <summary>Does the same for a person: follows step routines, and writes the answer or what was wrong to the log.</summary>
    public void ExecuteAndTell(string commandLine)
    {
        try
        {
            Follow(Execute(commandLine));
        }
        catch (Exception exception) when (exception is ArgumentException or FormatException)
        {
            EngineLog.Warning(exception.Message);
        }
    }

    /// <summary>Runs a step routine, waits for a task, and writes anything else to the log.</summary>
    internal static void Follow(object? answer)
    {
        if (answer is IEnumerator steps)
        {
            Runtime.Current.Routines.Start(steps);
        }
        else if (answer is Task task)
        {
            Runtime.Current.Routines.Start(Wait(task));
        }
        else if (answer is not null)
        {
            EngineLog.Info(answer.ToString() ?? "");
        }
    }

    private static IEnumerator Wait(Task task)
    {
        yield return task;
        if (task.Exception is { } failure)
        {
            EngineLog.Warning(failure.GetBaseException().Message);
        }
        else
        {
            EngineLog.Info("Done.");
        }
    }

    private static MemberInfo[] Find(Type type) =>
    [
        .. type.GetMembers(Any)
            .Where(member => member.IsDefined(typeof(CMDWidget)) || member.IsDefined(typeof(CMDCommand)))
            .OrderBy(member => member.MetadataToken),
    ];

    private static string[] Split(string commandLine) => commandLine.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private DebugCommand? Find(string[] words) => words.Length == 0 ? null : commands.FindLast(command =>
        command.ParameterCount == words.Length - 1 && command.Name.Equals(words[0], StringComparison.OrdinalIgnoreCase));

    private void Add(object? owner, MemberInfo member, object mark)
    {
        if (mark is CMDCommand command)
        {
            command.MethodInfo = (MethodInfo)member;
            commands.Add(new DebugCommand(owner, command.MethodInfo, command));
        }
        else if (mark is CMDWidget widget)
        {
            widget.ObjectInstance = owner;
            if (widget is CMDValue value)
            {
                value.Member = member;
            }
            else if (widget is CMDButton button)
            {
                button.Method = (MethodInfo)member;
            }

            widgets.Add(widget);
        }
    }

    private void Tell(bool isChanged)
    {
        if (isChanged)
        {
            Changed?.Invoke();
        }
    }
}
