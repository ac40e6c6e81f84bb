using Game.Screens.Home;
using Game.Screens.Widgets;

namespace Game.Screens.Rankings;

/// <summary>The button at home that opens the rankings. It has a badge until the player has opened them once.</summary>
[Door(DoorPlace.Rankings)]
public sealed partial class RankingsDoor : Door
{
    [Dependency] private partial BadgeSystem Badges { get; }
    [Dependency] private partial Screens Screens { get; }

    public override bool IsOpen => true;
    public override int News => Badges.GetBadgeNumber(BadgeType.CheckLeaderBoardForTheFirstTime);
    public override void Enter() => Screens.Open<RankingScreenViewController>().Forget();
}
