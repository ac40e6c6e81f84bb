namespace Engine.Ui;

/// <summary>Marks a static method of a screen's class that provides sample data, with which the screen can be opened on its own.</summary>
/// <remarks>
/// The result replaces the service of its type, or is the screen's model. An action on the screen's class sets up the screen.
/// A method that takes the player's account fills that account instead.
/// </remarks>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SampleAttribute : Attribute;
