/*
 * Each call writes straight into the BindingInfo it was given, so a change takes effect on the
 * stored binding at once, and returns this same object so that calls can be chained. The When
 * methods all write the one Condition field. Bind goes back to the creator, which starts the next
 * binding in the chain.
 */
namespace Orvane.Injection;

/// <summary>Changes a binding that is stored already.</summary>
public class SingleBindingConditionFactory(BindingInfo binding, IBindingCreator bindingCreator) : IBindingConditionFactory
{
    public IBindingConditionFactory As(object identifier)
    {
        binding.Identifier = identifier;
        return this;
    }

    public IBindingConditionFactory AsEager()
    {
        binding.Eager = true;
        return this;
    }

    public IBindingConditionFactory When(BindingCondition condition)
    {
        binding.Condition = condition;
        return this;
    }

    public IBindingConditionFactory WhenInto<T>() => WhenInto(typeof(T));

    public IBindingConditionFactory WhenInto(Type type) => When(context => context.ParentType == type);

    /// <summary>
    /// A request for a constructor parameter has no parent object yet, so this matches only values
    /// that are set after construction.
    /// </summary>
    public IBindingConditionFactory WhenIntoInstance(object instance) =>
        When(context => ReferenceEquals(context.ParentInstance, instance));

    public IBindingConditionFactory Tag(params string[] tags)
    {
        binding.Tags = tags;
        return this;
    }

    public BindingInfo GetBinding() => binding;

    public IBindingFactory Bind<T>() => bindingCreator.Bind<T>();

    public IBindingFactory Bind(Type type) => bindingCreator.Bind(type);
}
