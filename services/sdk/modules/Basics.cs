namespace Zell.Vantor.Modules;

// The program calls none of these modules. It makes them because others are made from them.

public sealed class Logger : VantorModule
{
    public Logger(LoggerLevel level)
        : base("Logger") => Create((nint)level);
}

public sealed class Assert : VantorModule
{
    public Assert(Logger? logger)
        : base("Assert") => Create(logger);
}

public sealed class Time : VantorModule
{
    public Time(Logger? logger)
        : base("Time") => Create(logger);
}

public sealed class Timer : VantorModule
{
    public Timer(Time? time, Logger? logger, TaskQueue? taskQueue)
        : base("Timer") => Create(time, logger, taskQueue);
}

public sealed class NamedEvents : VantorModule
{
    public NamedEvents(Logger? logger, Assert? assert, TaskQueue? taskQueue)
        : base("NamedEvents") => Create(logger, assert, taskQueue);
}
