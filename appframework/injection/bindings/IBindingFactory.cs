namespace Orvane.Injection;

public interface IBindingCreator
{
    IBindingFactory Bind<T>();

    IBindingFactory Bind(Type type);
}

/// <summary>The second half of <c>Bind&lt;T&gt;().To...</c>: says what answers a request for the type, and stores the binding.</summary>
public interface IBindingFactory
{
    Type BindingType { get; }

    /// <summary>One object of the class, made for the first request.</summary>
    IBindingConditionFactory ToSingleton<T>();

    /// <summary>One object of the bound type itself.</summary>
    IBindingConditionFactory ToSingleton();

    /// <summary>A new object of the class for each request.</summary>
    IBindingConditionFactory ToTransient(Type type);

    IBindingConditionFactory ToInstance<T>(T instance);

    IBindingConditionFactory AddBinding(object? value, BindingInstance instanceType);
}

/// <summary>What may be said about a binding after it was written. Only the last condition counts.</summary>
public interface IBindingConditionFactory : IBindingCreator
{
    /// <summary>The binding answers only requests under this name.</summary>
    IBindingConditionFactory As(object identifier);

    IBindingConditionFactory AsEager();

    IBindingConditionFactory When(BindingCondition condition);

    /// <summary>The binding answers only what objects of exactly this class need.</summary>
    IBindingConditionFactory WhenInto<T>();

    /// <inheritdoc cref="WhenInto{T}"/>
    IBindingConditionFactory WhenInto(Type type);

    /// <summary>The binding answers only what this very object needs.</summary>
    IBindingConditionFactory WhenIntoInstance(object instance);

    IBindingConditionFactory Tag(params string[] tags);

    BindingInfo GetBinding();
}
