using Game.Platform.Clock;

namespace Game.Screens.Widgets;

/// <summary>Counts down to the end of an offer: <c>&lt;OfferClock endsAt="{Expiration}" onExpired="Leave"/&gt;</c>.</summary>
public sealed partial class OfferClock : ClockBannerView
{
    [Dependency] private partial SafeClock Clock { get; }

    private bool _hasEnded;

    /// <summary>The end in Unix seconds, by the server's clock; 0 hides the countdown.</summary>
    [Bind] public partial long EndsAt { get; set; }

    protected override bool GetSecondsLeft(out long totalSeconds)
    {
        totalSeconds = EndsAt - Clock.Now();
        return EndsAt > 0 && !_hasEnded;
    }

    protected override void End() => _hasEnded = true;

    partial void OnEndsAtChanged()
    {
        _hasEnded = false;
        BeginAnew();
    }
}
