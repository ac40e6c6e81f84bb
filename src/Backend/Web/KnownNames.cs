using System.Collections.Concurrent;
using Backend.Collections;
using Backend.Events;
using Backend.Shop;
using Game.Account.Configuration;
using Game.Account.Rewards;
using Google.Protobuf;
using Protos;

namespace Backend.Web;

/// <summary>The names of things in the game that edited files may refer to.</summary>
/// <param name="plans">See <see cref="Hosting.AccountServerOptions.Plans"/>.</param>
/// <param name="findEvents">Returns the names of the client's analytics events. Called at most once.</param>
/// <param name="findParameters">Returns the parameters of an event. One that ends with "*" stands for all that begin with it.</param>
/// <param name="findPopups">Returns the names of the popups, which may change while the server runs.</param>
/// <param name="fields">The fields that criteria may use beside those of the account's
/// messages. A name that ends with a dot stands for all that begin with it.</param>
public sealed class KnownNames(ConfigGameInfo config, OfferPlan offers, IReadOnlyCollection<IMessage> plans, Func<IReadOnlyCollection<string>> findEvents, Func<string, IReadOnlyCollection<string>> findParameters, Func<IReadOnlyCollection<string>> findPopups, IEnumerable<string> fields)
{
    private const string EventPrefix = "!event.";

    private readonly Lazy<IReadOnlyCollection<string>> _events = new(findEvents);
    private readonly ConcurrentDictionary<string, IReadOnlyCollection<string>> _parameters = [];

    public KnownRewards Rewards { get; } = new(config, plans.OfType<EventPlan>().FirstOrDefault()?.Currency ?? "", plans.OfType<AlbumPlan>().SelectMany(static plan => plan.Packs).Select(static answer => answer.Pack.Id));

    /// <summary>The kinds of offers that are created on demand.</summary>
    public IReadOnlyCollection<string> Offers { get; } = [.. offers.Bundles.Where(static bundle => bundle.IsOnDemand).Select(static bundle => bundle.Kind).Distinct()];

    public IReadOnlyCollection<string> Animals { get; } = [.. config.ConfigChars.Select(static animal => animal.Id)];

    /// <summary>The A/B tests in the configuration.</summary>
    public IReadOnlyCollection<string> Tests { get; } = [.. config.ConfigAbTests?.Defaults.Keys ?? []];

    public IReadOnlyCollection<string> Fields { get; } = [.. fields];

    public IReadOnlyCollection<string> Popups => findPopups();

    /// <param name="field">The number of the field that contains the name.</param>
    public IEnumerable<EditedMistake> CheckPopup(int field, string name) => Popups.Contains(name) ? [] : [EditedMistake.Unknown(field, "popup", name, Popups)];

    /// <summary>Checks the name of an event. Names with a colon or a dot are
    /// accepted unchecked, because technical events are named at run time.</summary>
    /// <inheritdoc cref="CheckPopup"/>
    public IEnumerable<EditedMistake> CheckEvent(int field, string name) => name.AsSpan().ContainsAny(':', '.') || _events.Value.Contains(name) ? [] : [EditedMistake.Unknown(field, "event", name, _events.Value)];

    /// <summary>Checks the parameters of an event that a criterion names. A criterion
    /// with an unknown one would never hold, or always.</summary>
    /// <inheritdoc cref="CheckPopup"/>
    public IEnumerable<EditedMistake> CheckParameters(int field, string eventName, IEnumerable<string> operation)
    {
        var known = _events.Value.Contains(eventName) ? _parameters.GetOrAdd(eventName, findParameters) : ["*"];
        return
            from operand in operation
            where operand.StartsWith(EventPrefix, StringComparison.Ordinal)
            let name = operand[EventPrefix.Length..]
            where !known.Any(key => key == name || (key.EndsWith('*') && name.StartsWith(key[..^1], StringComparison.Ordinal)))
            select EditedMistake.Unknown(field, $"parameter of \"{eventName}\" called", name, known.Where(static key => !key.EndsWith('*')));
    }
}
