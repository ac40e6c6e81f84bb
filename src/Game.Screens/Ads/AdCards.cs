/*
 * Serves ads from the game's own stories, so a placement is always ready.
 */
using Game.Platform.Ads;

namespace Game.Screens.Ads;

/// <summary>Shows the game's own ads, one after the other.</summary>
[Service<IAdsWrapper>]
public sealed partial class AdCards : IAdsWrapper
{
    private int _next = -1;

    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial AdStories All { get; }

    public bool IsReady(AdPlacement placement) => true;

    public async Task<AdOutcome> Show(AdPlacement placement)
    {
        // Starts at a random story, then goes round: of three, 2 is followed by 0 and 1. Needs at
        // least one story.
        _next = (_next < 0 ? Runtime.Current.Random.Next(All.Stories.Count) : _next + 1) % All.Stories.Count;
        return await Screens.Open<AdPopupViewController>(All.Stories[_next]) is { } ad ? ad.Outcome : AdOutcome.Failed;
    }
}
