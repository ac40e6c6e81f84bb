using Backend.Hosting;
using Game.Account;
using Game.Account.Events;
using Protos;

namespace Backend.Events;

/// <summary>Updates the rankings of live events as soon as a player's score has changed.</summary>
/// <remarks>Points also come from chests, missions and help by others. Nobody has to wait for these scores when the first places are given out.</remarks>
internal sealed class EventRanking(Visit visit) : IChangePart
{
    public void Follow(IReadOnlySet<ISection> changed)
    {
        if (changed.OfType<Section<DataEvents>>().FirstOrDefault() is not { } events)
            return;

        var scores = new EventScores(visit.Database);
        foreach (var evt in events.Data.Events.Where(evt => !evt.IsSpecial && !EventScores.IsForgotten(evt, visit.Now)))
            scores.Update(visit.Player.Id, evt);
    }
}
