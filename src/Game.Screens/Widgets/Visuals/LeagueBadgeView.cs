using Engine.Ui;
using Game.Metagame.Leagues;

namespace Game.Screens.Widgets;

/// <summary>The badge of a league with its number: <c>&lt;LeagueBadgeView league="{League}"/&gt;</c>. It is empty below 0.</summary>
public sealed partial class LeagueBadgeView : UiBehaviour
{
    [Dependency] private partial AssetDatabase Assets { get; }

    [Bind] public partial int League { get; set; } = -1;

    [Bind] public bool IsShown => Look != null;
    [Bind] public Sprite? Badge => Look?.Sprite;
    [Bind] public Color NumberColor => Look?.NumberColor ?? Color.White;

    private LeagueObject? Look => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject(League);
}
