namespace Engine;

/// <summary>Marks a parameter of any type that has to fit the type for which the method is called.</summary>
/// <param name="about">An interface such as <c>IAbout&lt;T&gt;</c>: who implements it takes a T here, who does not takes nothing. The compiler checks it.</param>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class FitsAttribute(Type about) : Attribute
{
    public Type About => about;
}
