/*
 * Makes 1000 ranked players with falling trophies and puts a league row before every fiftieth,
 * 1020 rows in all.
 */
using Engine;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>A long list with rows of two kinds.</summary>
[Screen]
internal sealed partial class SampleRankingController : MenuController<SampleRankingView>
{
    private static readonly string[] Names = ["勇敢的小狮子", "Sir Hops-a-lot", "竹子终结者", "Nibbles", "夜行猫头鹰", "Captain Waddle", "水枪高手", "Mossy"];

    /// <summary>
    /// The array makes the rows once, so repeated reads give the same objects.
    /// </summary>
    [Bind]
    public IEnumerable<object> Rows { get; } = Enumerable.Range(0, 1000).SelectMany(static number =>
    {
        var player = new RankedPlayer(number + 1, Names[number % Names.Length], 25_000 - number * 24);
        // Player 0 follows league 1 and player 50 league 2; at player 250 the numbers start again
        // at 1.
        return number % 50 == 0 ? [new League(number / 50 % 5 + 1), player] : new object[] { player };
    }).ToArray();

    internal sealed record League(int Number)
    {
        public string NameKey => "prestige_title_" + Number;
    }

    internal sealed record RankedPlayer(int Place, string Name, int Trophies)
    {
        public bool IsFirst => Place == 1;
    }
}
