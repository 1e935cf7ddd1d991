using System.Runtime.ExceptionServices;

namespace Zell.Halcyon.Session;

/// <summary>What went wrong in a row of steps that must all be taken; thrown when they are done.</summary>
internal sealed class Failures
{
    private readonly List<Exception> errors = [];

    public void Add(Exception error) => errors.Add(error);

    public void Catch(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            errors.Add(error);
        }
    }

    public void Throw()
    {
        if (errors.Count == 1)
        {
            ExceptionDispatchInfo.Throw(errors[0]);
        }

        if (errors.Count > 1)
        {
            throw new AggregateException(errors);
        }
    }
}
