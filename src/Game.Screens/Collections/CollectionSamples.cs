/*
 * Furnishes an account for samples of the album screens: money, an album parsed from a JSON asset,
 * and the related preferences. Cards are stuck before the achievement of their chapter is set,
 * because that is worked out from the progress.
 */
using Game.Account;
using Game.Account.Collections;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Screens.Collections;

/// <summary>The album of a player who has collected for some weeks.</summary>
public static partial class CollectionSamples
{
    private const int SecondsLeft = 12 * 24 * 60 * 60;

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial SafeClock Clock { get; }

    public static void Furnish(PlayerAccount account)
    {
        account.Wallet.EarnGold(12480);
        account.Wallet.EarnGems(350);
        var plan = System.Text.Json.Nodes.JsonNode.Parse(Assets.LoadText("album")!)!;
        var album = Google.Protobuf.JsonParser.Default.Parse<Album>(plan["album"]!.ToJsonString());
        (album.Id, album.Scheduling) = (1, new Scheduling { StartDate = new Timestamp(), EndDate = new Timestamp { Seconds = Clock.Now() + SecondsLeft } });
        foreach (var chapter in album.Chapters)
        {
            // Chapter 1 gets all its cards. Elsewhere a card needs a rarity below 4 and an index
            // that is not a multiple of 5, so index 12 with rarity 3 is stuck and index 10 is not.
            // Indexes 16 and 32 are stuck at any rarity.
            foreach (var card in chapter.Sets.SelectMany(static set => set.PlayerCards))
                card.Stuck = chapter.Index == 1 || (card.Card.Rarity < 4 && card.Card.Index % 5 != 0) || card.Card.Index is 16 or 32;

            (chapter.Achievement.Achieved, chapter.Achievement.Claimed) = (chapter.GetProgress().IsComplete, chapter.GetProgress().IsComplete);
        }

        account.Get<GetPlayerAlbumsAnswer>().Replace(new GetPlayerAlbumsAnswer { Albums = { album } });
        // Keeps the album screen from opening the rules by itself.
        PlayerPreferences.FirstTimeOpeningCollections = false;
        // The key is a page number; turning to page 2 removes the entry.
        PlayerPreferences.SetCollectionAlbumNews(new() { [2] = 3 });
    }
}
