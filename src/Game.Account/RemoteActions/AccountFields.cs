using System.Text.RegularExpressions;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.TowerOfFortune;
using Google.Protobuf;
using Protos;

namespace Game.Account.RemoteActions;

/// <summary>What criteria can know of a player from his account, by name: in his own program, and on the server.</summary>
/// <param name="clock">Tells the time in Unix seconds.</param>
public sealed partial class AccountFields(PlayerAccount account, Func<long> clock) : ILiveOpsCriteriaFieldFetcher
{
    private const int SecondsAMinute = 60;
    private const int None = -1;

    [GeneratedRegex("^char_([a-zA-Z]+)")]
    private static partial Regex AnimalName { get; }

    private MetagameCharacter? Selected => CharacterRules.Has(account, account.Inventory.Data.SelectedCharId) ? new MetagameCharacter(account, account.Inventory.Data.SelectedCharId) : null;

    private Event? SpecialEvent => EventRules.FindSpecial(account, clock());

    private IEnumerable<DataCharacter> Animals => account.Inventory.Data.Characters.Where(static animal => animal.IsUnlocked);

    public CriteriaField? Fetch(string name) => name switch
    {
        "player_char.selected.trophies" => new(Selected?.Trophies ?? 0),
        "player_char.selected.remaining_amount" => new(account.Config.CharacterUpgradeConfig.GetRemainingAmountToMax(Selected?.Amount ?? 0)),
        "player_char.selected.name" => CriteriaField.OfText(account.Inventory.Data.SelectedCharId),
        "player.energyAmount" => new(SpecialEvent == null ? None : account.Player.Data.EventEnergy?.Amount ?? 0),
        "player.eventRemainingTime" => SpecialEvent is { } special ? new(MathF.Round(((long)special.EndsAt - clock()) / (float)SecondsAMinute)) : CriteriaField.None,
        "player.accumulatedEventPoints" => new(SpecialEvent?.Score ?? None),
        "events_revamp_enabled" => new(account.HasSpecialEvents),
        "mot_live" => new(TowerRules.IsOpen(account, clock())),
        _ => null,
    };

    public IReadOnlyList<CriteriaField>? FetchArray(string name)
    {
        if (name == "player_inventory.levels")
            return [.. Animals.Select(static animal => new CriteriaField(animal.Level))];

        IEnumerable<string>? texts = name switch
        {
            "player_inventory.characters" => Animals.Select(static animal => animal.Id),
            "player_inventory.skins" => Animals.SelectMany(static animal => animal.Skins, static (animal, skin) => $"skin_{animal.Id}_{skin}"),
            "player.ab_tests" => account.GetAllAbTests().Select(static test => $"{test.Key}:{test.Value}"),
            "player_inventory.stickers" => account.Stickers.Data.PlayerStickers.Select(static sticker => sticker.StickerKey),
            "player.roles" => account.Player.Data.Roles,
            _ => null,
        };
        return texts?.Select(CriteriaField.OfText).ToList();
    }

    /// <summary>Messages hold nothing that the player's own server does not know.</summary>
    public IMessage? AutoFetch(string name) => name switch
    {
        "player_profile" => account.Player.Data,
        "player_inventory" => account.Inventory.Data,
        _ when AnimalName.Match(name) is { Success: true, Groups: var groups } => account.Inventory.Data.Characters.FirstOrDefault(animal => animal.Id == groups[1].Value),
        _ => null,
    };
}
