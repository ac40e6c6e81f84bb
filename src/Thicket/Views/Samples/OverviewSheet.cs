/*
 * Fills the overview of a finished match with eight made-up players, whose properties Start
 * derives from their place in the list of names.
 */
using Engine.Ui;
using Game.Match.Animals;
using Game.Screens.Results;

namespace Thicket.Views;

/// <summary>Fills both teams with the results of a close match.</summary>
internal sealed partial class OverviewSheet : UiBehaviour
{
    private static readonly string[] Names = ["勇敢的小狮子", "Sir Hops-a-lot", "竹子终结者", "Nibbles", "夜行猫头鹰", "Captain Waddle", "水枪高手", "Mossy"];

    [Dependency] private partial AssetDatabase Assets { get; }

    [Part] private OverviewPromptView _overview = null!;

    protected override void Start()
    {
        var animals = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData;
        // Even places form the player's team. Scores run from 9 down to 2, so its places 0, 2, 4
        // and 6 add up to 9 + 7 + 5 + 3 = 24 and the others to 20, the two totals passed at the
        // end. Changing the names or the formula means adapting these totals. The configuration
        // needs at least eight characters.
        _overview.Setup(
            Names.Select((name, place) => new OverviewPromptPanelModel(name, place % 3 == 0 ? "" : "Night Owls", (9 - place).ToString(System.Globalization.CultureInfo.InvariantCulture), animals[place].CharIcon)
            {
                IsMvp = place == 0,
                IsSubscriber = place % 4 == 1,
                IsCurrentPlayer = place == 2,
                IsCurrentPlayerTeam = place % 2 == 0,
                InviteFriend = place == 3 ? static () => { } : null,
            }), 24, 20);
    }
}
