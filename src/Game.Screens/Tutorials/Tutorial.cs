using Engine.Ui;
using Game.Account.Tutorials;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Something that players learn in the menus once, by doing it.</summary>
/// <param name="TestCondition">Tells whether there is an occasion for it now.</param>
/// <param name="Steps">The last one is what it is about.</param>
internal sealed record Tutorial(ConditionalTutorialType Type, Func<bool> TestCondition, IReadOnlyList<TutorialStep> Steps);

/// <summary>One thing that the player touches on his way through a tutorial.</summary>
/// <param name="Screen">Where it is: a screen, or a page that is a part of one.</param>
/// <param name="TextKey">What the lion says to it.</param>
/// <param name="Find">Finds it there; none while there is nothing to touch.</param>
internal sealed record TutorialStep(Type Screen, string TextKey, Func<ViewController, RectTransform?> Find)
{
    /// <summary>How much there is left to do of what the touch is for. Steps without are ways, which nobody has to take who is there already.</summary>
    public Func<int>? CountLeft { get; init; }

    /// <summary>What follows from having done it.</summary>
    public Action? Follow { get; init; }

    /// <summary>A step to an element that has an id.</summary>
    public static TutorialStep On<T>(string textKey, string id) where T : ViewController => On<T>(textKey, screen => GuidePlace.FindOn(screen, id));

    public static TutorialStep On<T>(string textKey, Func<T, RectTransform?> find) where T : ViewController => new(typeof(T), textKey, screen => find((T)screen));
}
