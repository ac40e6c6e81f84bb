using Backend.Collections;
using Backend.Events;
using Backend.Shop;
using Game.Account.Configuration;
using Game.Account.Rewards;
using Google.Protobuf;
using Protos;

namespace Backend.Web;

/// <summary>What there is in the game that edited files can name.</summary>
/// <param name="plans">See <see cref="Hosting.AccountServerOptions.Plans"/>.</param>
/// <param name="findEvents">Finds the analytics events of players' programs; it is asked once, if at all.</param>
/// <param name="findPopups">Finds the popups, which may change while the server runs.</param>
/// <param name="fields">What criteria can know of a player, beside the messages of his account; behind a dot at the end, anything may follow.</param>
public sealed class KnownNames(ConfigGameInfo config, OfferPlan offers, IReadOnlyCollection<IMessage> plans, Func<IReadOnlyCollection<string>> findEvents, Func<IReadOnlyCollection<string>> findPopups, IEnumerable<string> fields)
{
    private readonly Lazy<IReadOnlyCollection<string>> _events = new(findEvents);

    public KnownRewards Rewards { get; } = new(config, plans.OfType<EventPlan>().FirstOrDefault()?.Currency ?? "", plans.OfType<AlbumPlan>().SelectMany(static plan => plan.Packs).Select(static answer => answer.Pack.Id));

    /// <summary>The kinds of those offers that come when somebody asks for them.</summary>
    public IReadOnlyCollection<string> Offers { get; } = [.. offers.Bundles.Where(static bundle => bundle.IsOnDemand).Select(static bundle => bundle.Kind).Distinct()];

    public IReadOnlyCollection<string> Animals { get; } = [.. config.ConfigChars.Select(static animal => animal.Id)];

    /// <summary>The A/B tests that the configuration has.</summary>
    public IReadOnlyCollection<string> Tests { get; } = [.. config.ConfigAbTests?.Defaults.Keys ?? []];

    public IReadOnlyCollection<string> Fields { get; } = [.. fields];

    public IReadOnlyCollection<string> Popups => findPopups();

    /// <param name="field">Where the name stands.</param>
    public IEnumerable<EditedMistake> CheckPopup(int field, string name) => Popups.Contains(name) ? [] : [EditedMistake.Unknown(field, "popup", name, Popups)];

    /// <summary>Names with a colon or a dot are made up where something technical happens, so that nobody can list them.</summary>
    /// <inheritdoc cref="CheckPopup"/>
    public IEnumerable<EditedMistake> CheckEvent(int field, string name) => name.AsSpan().ContainsAny(':', '.') || _events.Value.Contains(name) ? [] : [EditedMistake.Unknown(field, "event", name, _events.Value)];
}
