using System.Globalization;
using Backend.Hosting;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.SpinWheels;
using Protos;

namespace Backend.SpinWheels;

/// <summary>Reads the spin wheels that operators edit in <see cref="File"/>. Changes apply from the next request on.</summary>
internal sealed class SpinWheelBook(World world)
{
    public const string File = "spin-wheels.json";

    private readonly EditedPlans _plans = world.Get<EditedPlans>();
    private EditedJson? _json;
    private IReadOnlyList<PlannedWheels> _groups = [];

    /// <summary>Finds prizes and events that do not exist. Such a prize could not be won, and such a wheel would never appear.</summary>
    public static IReadOnlyList<EditedCheck> Check(KnownNames names)
    {
        return
        [
            EditedCheck.Of<TriggerResponse>(trigger => trigger.TriggerEvents.SelectMany(name => names.CheckEvent(TriggerResponse.TriggerEventsFieldNumber, name))),
            EditedCheck.Of<WedgeReward>(CheckPrize),
        ];

        IEnumerable<EditedMistake> CheckPrize(WedgeReward prize) => SpinWheelRules.IsKnown(prize)
            ? names.Rewards.CheckPresent(SpinWheelRules.ToReward(prize)).Select(static mistake => mistake with { Field = FindField(mistake.Field) })
            : [EditedMistake.Unknown(WedgeReward.CategoryFieldNumber, "category", prize.Category, SpinWheelRules.Categories)];
    }

    /// <summary>Finds wheels that players never see.</summary>
    public static IReadOnlyList<EditedCheck> CheckParts() =>
    [
        EditedCheck.Of<GroupedWheelResponse>(static group => group.Manual ? [] : [new EditedMistake(GroupedWheelResponse.ManualFieldNumber, "these wheels never appear, as they lack \"manual\": true.")]),
    ];

    /// <summary>The valid wheels of the file. If the edited file is invalid, the last valid wheels are returned.</summary>
    public IReadOnlyList<PlannedWheels> Read()
    {
        var json = _plans.Read(File, static json => Review((SpinWheelsPlan)json.ToMessage()));
        if (json == _json)
            return _groups;

        _json = json;
        if (json is not { Content: null })
            _groups = json == null ? [] : [.. ((SpinWheelsPlan)json.ToMessage()).Groups.Where(IsWhole).DistinctBy(static group => group.Wheels.Id)];

        return _groups;
    }

    private static IEnumerable<string> Review(SpinWheelsPlan plan) =>
        from planned in plan.Groups
        where !IsWhole(planned)
        select $"{File}: wheels \"{planned.Wheels?.Id}\" are left out. They need \"free_ticket_hours\", numbers as ids, and on each wheel a prize with a weight.";

    /// <summary>Maps a field of a reward to the corresponding field of a prize.</summary>
    private static int FindField(int ofReward) => ofReward switch
    {
        Reward.TypeFieldNumber => WedgeReward.IdFieldNumber,
        Reward.AmountFieldNumber => WedgeReward.QuantityFieldNumber,
        _ => WedgeReward.CategoryFieldNumber,
    };

    /// <summary>True if the wheels are complete: ids must be numbers, and each wheel needs a prize that it can stop at.</summary>
    private static bool IsWhole(PlannedWheels group) =>
        group is { FreeTicketHours: > 0, Wheels: { Wheels.Count: > 0 } wheels } && IsNumber(wheels.Id)
        && wheels.Wheels.All(static wheel => IsNumber(wheel.Id) && wheel.Wedges.All(static wedge => wedge.Weight >= 0 && wedge.Reward != null) && wheel.Wedges.Any(static wedge => wedge.Weight > 0));

    /// <summary>True if the id is a number in its shortest form. Clients send it as a number, so "007" would never be found.</summary>
    private static bool IsNumber(string id) => long.TryParse(id, CultureInfo.InvariantCulture, out var number) && number.ToString(CultureInfo.InvariantCulture) == id;
}
