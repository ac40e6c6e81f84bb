namespace Engine;

/// <summary>Marks a parameter of type object whose argument must match the type argument of the call. An analyzer checks it.</summary>
/// <param name="about">
/// An interface such as <c>IAbout&lt;T&gt;</c>: for a type that implements it, the argument must be a T; for any other type, there is no
/// argument.
/// </param>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class FitsAttribute(Type about) : Attribute
{
    public Type About => about;
}
