using Engine.Input;

namespace Game.Platform.Cheats;

/// <summary>
/// Adds buttons without code of their own. Methods with <see cref="AnswersAttribute"/> handle them; without a listening method they are grey.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class ButtonsAttribute(string category, params string[] names) : Attribute
{
    public string Category => category;
    public IReadOnlyList<string> Names => names;
}

/// <summary>Lets a method handle the buttons of its name on every page, while its object <see cref="DebugConsole.Listen">listens</see>.</summary>
/// <remarks>
/// It is also called when the value of that name was set. A method with an options class as its parameter handles only the buttons of that
/// class, and can read its other values.
/// </remarks>
/// <param name="button">The name of the button, if it differs from the method's.</param>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class AnswersAttribute(string? button = null) : Attribute
{
    public string? Button => button;
}

/// <summary>
/// Lets a key combination call a method while its object <see cref="DebugConsole.Listen">listens</see>: when the last key is pressed while
/// the others are held. The keys are hidden from the game.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ShortcutAttribute(params Key[] keys) : Attribute
{
    public IReadOnlyList<Key> Keys => keys;
}

/// <summary>Names the buttons that use a value. The value is grey while none of them has a listener; without any buttons it is always grey.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class UsedByAttribute(params string[] buttons) : Attribute
{
    public IReadOnlyList<string> Buttons => buttons;
}

/// <summary>Makes an entry grey while a property of its class is false.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method)]
public sealed class WhenAttribute(string property) : Attribute
{
    public string Property => property;
}

/// <summary>The position of an entry in its category: lower numbers come first, equal ones in the order of the code.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method)]
public sealed class SortAttribute(int priority) : Attribute
{
    public int Priority => priority;
}

/// <summary>The range of a number, which the console enforces.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NumberRangeAttribute(double min, double max) : Attribute
{
    public double Min => min;
    public double Max => max;
}

/// <summary>The step by which one tap changes a number.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IncrementAttribute(double step) : Attribute
{
    public double Step => step;
}
