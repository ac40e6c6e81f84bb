using System.Numerics;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Texts;

namespace Game.Screens.Tutorials;

/// <summary>What a player is to touch next, and why.</summary>
/// <param name="Offset">From the middle of the place to where the hand points.</param>
/// <param name="Height">How far above the lower edge of the screen it is said, so that it hides nothing.</param>
internal sealed record Hint([property: TextKey] string TextKey, GuidePlace Place, Vector2 Offset = default, float Height = 0);

/// <summary>Leads players through what they can do for the first time, and never again.</summary>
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
