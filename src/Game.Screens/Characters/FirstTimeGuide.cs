using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Tutorials;

namespace Game.Screens.Characters;

/// <summary>Leads players through what they can do with an animal for the first time, and never again.</summary>
internal static partial class FirstTimeGuide
{
    private const float SecondsToReact = 0.5f;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial Overlayer Overlay { get; }

    /// <summary>Leads through the whole of it, which the player knows from then on.</summary>
    public static async Task Teach(ConditionalTutorialType occasion, params IReadOnlyList<Func<Hint?>> steps)
    {
        if (await Lead(occasion, steps))
            PlayerPreferences.SetReminderDisabled(occasion);
    }

    /// <param name="steps">Each tells what to touch, or nothing if there is no occasion, which may come another time.</param>
    /// <returns>The player has followed to the end.</returns>
    public static async Task<bool> Lead(ConditionalTutorialType occasion, params IReadOnlyList<Func<Hint?>> steps)
    {
        if (!Caches.PlayerCache.TutorialStep.IsComplete || !PlayerPreferences.GetCanShowReminder(occasion))
            return false;

        foreach (var find in steps)
        {
            await GameTask.Delay(SecondsToReact);
            if (find() is not { } hint)
                return false;

            using var guide = Overlay.Begin();
            guide.Say(hint.TextKey, yOffset: hint.Height);
            if (!await guide.Tap(hint.Place, hint.Offset))
                return false;
        }

        return true;
    }
}
