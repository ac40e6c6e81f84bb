using System.Numerics;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>What a player is to touch next, and why.</summary>
/// <param name="Offset">From the middle of the place to where the hand points.</param>
internal sealed record Hint([property: TextKey] string TextKey, GuidePlace Place, Vector2 Offset = default);

/// <summary>Leads players through what they can do for the first time, and never again.</summary>
internal static partial class FirstTimeGuide
{
    private const float SecondsToReact = 0.5f;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial Overlayer Overlay { get; }
    [Dependency] private static partial TutorialReports Reports { get; }

    /// <summary>Leads through the whole of it, which the player knows from then on.</summary>
    public static async Task Teach(ConditionalTutorialType occasion, params IReadOnlyList<Func<Hint?>> steps)
    {
        if (!await Lead(occasion, steps))
            return;

        PlayerPreferences.SetReminderDisabled(occasion);
        Reports.End(occasion);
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

            Reports.Begin(occasion);
            using var guide = Overlay.Begin();
            guide.Say(hint.TextKey);
            if (!await guide.Tap(hint.Place, hint.Offset))
                return false;

            Reports.FinishStep(occasion);
        }

        return true;
    }
}
