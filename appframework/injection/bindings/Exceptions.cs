namespace Orvane.Injection;

/// <summary>A binding can't be stored.</summary>
public class BinderException(string message) : Exception(message);

/// <summary>A binding was written wrongly, or can't give what it promises.</summary>
public class BindingException(string message) : Exception(message);
