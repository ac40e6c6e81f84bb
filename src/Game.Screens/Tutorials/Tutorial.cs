using Engine.Ui;
using Game.Account.Tutorials;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>A tutorial in the menus, which the player goes through once by doing something.</summary>
/// <param name="TestCondition">Returns whether the tutorial makes sense now.</param>
/// <param name="Steps">The steps. The last one is the purpose of the tutorial.</param>
internal sealed record Tutorial(ConditionalTutorialType Type, Func<bool> TestCondition, IReadOnlyList<TutorialStep> Steps);

/// <summary>An element that the player touches during a tutorial.</summary>
/// <param name="Screen">The class of the screen with the element, or of the page inside a screen.</param>
/// <param name="TextKey">Key of the lion's text.</param>
/// <param name="Find">Returns the element; null while there is nothing to touch.</param>
internal sealed record TutorialStep(Type Screen, string TextKey, Func<ViewController, RectTransform?> Find)
{
    /// <summary>
    /// Counts how often the step's action can still be done. Steps without it only lead to a screen, and are skipped by players who are there already.
    /// </summary>
    public Func<int>? CountLeft { get; init; }

    /// <summary>Runs after the step is done.</summary>
    public Action? Follow { get; init; }

    /// <summary>Creates a step to the element with an id.</summary>
    public static TutorialStep On<T>(string textKey, string id) where T : ViewController => On<T>(textKey, screen => GuidePlace.FindOn(screen, id));

    public static TutorialStep On<T>(string textKey, Func<T, RectTransform?> find) where T : ViewController => new(typeof(T), textKey, screen => find((T)screen));
}
