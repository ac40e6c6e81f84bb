/*
 * Turns the part of the name after the prefix into one of two screens: the celebration, for an
 * account whose cards are all marked as stuck, or the album at a numbered chapter. Other names are
 * refused before any screen opens.
 */
using System.Globalization;
using Game.Account.Collections;
using Game.Screens.Collections;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Shows the album of cards: "Album.2" opens a chapter, "Album.full" celebrates the complete album.</summary>
[View]
internal sealed class AlbumSheet : IView
{
    private const string Prefix = "Album.", Full = "full";

    public static bool Show(string name)
    {
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase))
            return false;

        if (name[Prefix.Length..].Equals(Full, StringComparison.OrdinalIgnoreCase))
        {
            // The account needs the sample collection first, because FindActive's result is used
            // without a null check, and the cards must be stuck before the celebration opens.
            var account = SampleScreens.LogIn();
            CollectionSamples.Furnish(account);
            foreach (var card in CollectionRules.FindActive(account)!.Chapters.SelectMany(static chapter => chapter.Sets).SelectMany(static set => set.PlayerCards))
                card.Stuck = true;

            SampleScreens.Open<LiveOpsCollectionsCelebrationViewController>(account, new AlbumMilestone(1, MilestoneType.Album, 1));
            return true;
        }

        if (!int.TryParse(name[Prefix.Length..], CultureInfo.InvariantCulture, out var chapter))
            return false;

        // The chapter is handed over in a callback that receives the album's controller.
        SampleScreens.Open<LiveOpsCollectionsViewController>((Action<LiveOpsCollectionsViewController>)(album => album.Chapter = chapter));
        return true;
    }
}
