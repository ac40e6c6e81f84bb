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

    /// <param name="steps">Each tells what to touch, or nothing if there is no occasion, which may come another time.</param>
    public static async Task Lead(ConditionalTutorialType occasion, params IReadOnlyList<Func<Hint?>> steps)
    {
        if (!Caches.PlayerCache.TutorialStep.IsComplete || !PlayerPreferences.GetCanShowReminder(occasion))
            return;

        foreach (var find in steps)
        {
            await GameTask.Delay(SecondsToReact);
            if (find() is not { } hint)
                return;

            using var guide = Overlay.Begin();
            guide.Say(hint.TextKey, yOffset: hint.Height);
            if (!await guide.Tap(hint.Place, hint.Offset))
                return;
        }

        PlayerPreferences.SetReminderDisabled(occasion);
    }
}
