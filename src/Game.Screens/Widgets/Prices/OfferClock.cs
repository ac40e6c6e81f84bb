using Game.Platform.Clock;

namespace Game.Screens.Widgets;

/// <summary>Counts down to the end of something that the server sells: <c>&lt;OfferClock endsAt="{Expiration}" onExpired="Leave"/&gt;</c>.</summary>
public sealed partial class OfferClock : ClockBannerView
{
    [Dependency] private partial SafeClock Clock { get; }

    private bool _hasEnded;

    /// <summary>In Unix seconds of the server; without it nothing is shown.</summary>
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
        ShowAnew();
    }
}
