using Engine.Input;

namespace Game.Platform.Cheats;

/// <summary>Adds buttons that only raise what their names say: whoever <see cref="AnswersAttribute">answers</see> them knows what to do, and without anybody they are grey.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class ButtonsAttribute(string category, params string[] names) : Attribute
{
    public string Category => category;
    public IReadOnlyList<string> Names => names;
}

/// <summary>Lets a method answer the buttons of its name, on every page that has one, while its object <see cref="DebugConsole.Listen">listens</see>.</summary>
/// <remarks>It also hears when somebody has set the value of that name. One with the class of some options as its parameter answers the buttons of that class alone, and reads there what else has been set.</remarks>
/// <param name="button">The button's name where it is another one.</param>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class AnswersAttribute(string? button = null) : Attribute
{
    public string? Button => button;
}

/// <summary>Lets keys call a method while its object <see cref="DebugConsole.Listen">listens</see>: the last one as it goes down, while all others are held. The game does not hear of them.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class ShortcutAttribute(params Key[] keys) : Attribute
{
    public IReadOnlyList<Key> Keys => keys;
}

/// <summary>Makes a value grey as long as nobody answers any of these buttons, which are all that it is for; without buttons it is for nothing.</summary>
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

/// <summary>An entry's place in its category: lower ones come first, equal ones as they are written.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Method)]
public sealed class SortAttribute(int priority) : Attribute
{
    public int Priority => priority;
}

/// <summary>The bounds of a number, which the console keeps.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NumberRangeAttribute(double min, double max) : Attribute
{
    public double Min => min;
    public double Max => max;
}

/// <summary>How far a number goes with one tap.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IncrementAttribute(double step) : Attribute
{
    public double Step => step;
}
