namespace Engine.Ui;

/// <summary>Marks a static method of a screen's class that gives what the screen shows when it is opened on its own.</summary>
/// <remarks>
/// The result stands in for the service of its type, or is what the screen is about. An action of the screen's class sets it up.
/// A method that takes the player's account furnishes it instead.
/// </remarks>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SampleAttribute : Attribute;
