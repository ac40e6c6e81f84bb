/*
 * Looks up account values for criteria in two static tables of functions that take the instance,
 * so a value is computed only when its name is asked for. Fetch and FetchArray answer null only
 * for a name missing from their table; a known name without data gives a default or
 * CriteriaField.None. AutoFetch instead hands out a whole message, in which the caller follows a
 * path, while FindType and FindField resolve such paths from descriptors alone, without an
 * account. FindType and AutoFetch have to accept the same names.
 */
using System.Text.RegularExpressions;
using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.TowerOfFortune;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protos;

namespace Game.Account.RemoteActions;

/// <summary>The fields of an account that criteria can use, by name. Used on the client and on the server.</summary>
/// <param name="clock">Returns the time in Unix seconds.</param>
public sealed partial class AccountFields(PlayerAccount account, Func<long> clock) : ILiveOpsCriteriaFieldFetcher
{
    private const int SecondsAMinute = 60;
    /// <summary>
    /// Keeps a missing special event apart from an event in which the player has nothing: the
    /// energy is -1 without an event, but 0 in an event without an energy record.
    /// </summary>
    private const int NoEvent = -1;

    /// <summary>
    /// Each entry picks its own substitute for missing data, so that null can mean an unknown name.
    /// The remaining time is in whole minutes, and halves go to the even number: 90 and 150 seconds
    /// both give 2.
    /// </summary>
    private static readonly Dictionary<string, Func<AccountFields, CriteriaField>> Fields = new()
    {
        ["player_char.selected.trophies"] = static of => new(of.Selected?.Trophies ?? 0),
        ["player_char.selected.remaining_amount"] = static of => new(of.Account.Config.CharacterUpgradeConfig.GetRemainingAmountToMax(of.Selected?.Amount ?? 0)),
        ["player_char.selected.name"] = static of => CriteriaField.OfText(of.Account.Inventory.Data.SelectedCharId),
        ["player.energyAmount"] = static of => new(of.SpecialEvent == null ? NoEvent : of.Account.Player.Data.EventEnergy?.Amount ?? 0),
        ["player.eventRemainingTime"] = static of => of.SpecialEvent is { } special ? new(MathF.Round(((long)special.EndsAt - of.Now) / (float)SecondsAMinute)) : CriteriaField.None,
        ["player.accumulatedEventPoints"] = static of => new(of.SpecialEvent?.Score ?? NoEvent),
        ["events_revamp_enabled"] = static of => new(of.Account.HasSpecialEvents),
        ["mot_live"] = static of => new(TowerRules.IsOpen(of.Account, of.Now)),
    };

    /// <summary>
    /// Levels and characters cover unlocked animals only, skins the whole inventory. All entries
    /// but the levels use OfText, so an id or role that looks like a number stays a text.
    /// </summary>
    private static readonly Dictionary<string, Func<AccountFields, IEnumerable<CriteriaField>>> Lists = new()
    {
        ["player_inventory.levels"] = static of => of.Animals.Select(static animal => new CriteriaField(animal.Level)),
        ["player_inventory.characters"] = static of => of.Animals.Select(static animal => CriteriaField.OfText(animal.Id)),
        ["player_inventory.skins"] = static of => of.Account.Inventory.Data.Characters.SelectMany(static animal => animal.Skins, static (animal, skin) => CriteriaField.OfText($"skin_{animal.Id}_{skin}")),
        ["player.ab_tests"] = static of => of.Account.GetAllAbTests().Select(static test => CriteriaField.OfText($"{test.Key}:{test.Value}")),
        ["player_inventory.stickers"] = static of => of.Account.Stickers.Data.PlayerStickers.Select(static sticker => CriteriaField.OfText(sticker.StickerKey)),
        ["player.roles"] = static of => of.Account.Player.Data.Roles.Select(CriteriaField.OfText),
    };

    /// <summary>
    /// Group 1 ends at the first character that is not a letter. AutoFetch compares it with the id
    /// case-sensitively.
    /// </summary>
    [GeneratedRegex("^char_([a-zA-Z]+)")]
    private static partial Regex AnimalName { get; }

    /// <summary>The names that <see cref="Fetch"/> knows.</summary>
    public static IEnumerable<string> Names => Fields.Keys;

    /// <summary>The names that <see cref="FetchArray"/> knows.</summary>
    public static IEnumerable<string> ListNames => Lists.Keys;

    private PlayerAccount Account => account;

    private long Now => clock();

    /// <summary>
    /// Null unless the account has the character, which makes the trophies 0. The name entry skips
    /// this check.
    /// </summary>
    private MetagameCharacter? Selected => CharacterRules.Has(account, account.Inventory.Data.SelectedCharId) ? new MetagameCharacter(account, account.Inventory.Data.SelectedCharId) : null;

    private Event? SpecialEvent => EventRules.FindSpecial(account, Now);

    private IEnumerable<DataCharacter> Animals => account.Inventory.Data.Characters.Where(static animal => animal.IsUnlocked);

    public CriteriaField? Fetch(string name) => Fields.GetValueOrDefault(name)?.Invoke(this);

    /// <summary>
    /// ToList runs the query at once, so a criterion works on a snapshot of the inventory.
    /// </summary>
    public IReadOnlyList<CriteriaField>? FetchArray(string name) => Lists.GetValueOrDefault(name)?.Invoke(this).ToList();

    /// <summary>The type of message that <see cref="AutoFetch"/> returns for a name; null for an unknown name.</summary>
    public static MessageDescriptor? FindType(string name) => name switch
    {
        "player_profile" => DataPlayer.Descriptor,
        "player_inventory" => DataInventory.Descriptor,
        _ when AnimalName.IsMatch(name) => DataCharacter.Descriptor,
        _ => null,
    };

    /// <summary>The message field at a path such as "player_profile.league"; null if the path is invalid.</summary>
    public static FieldDescriptor? FindField(string path)
    {
        var names = path.Split('.');
        // The field stays null for a path of one name, which denotes a message and not a field.
        var (type, field) = (FindType(names[0]), (FieldDescriptor?)null);
        foreach (var name in names.AsSpan(1))
        {
            field = type?.Fields.InDeclarationOrder().FirstOrDefault(field => field.JsonName.Equals(name, StringComparison.OrdinalIgnoreCase));
            // Only a single nested message can be followed further. After any other field, one
            // more name finds no type to search and makes the result null.
            type = field is { IsRepeated: false, FieldType: FieldType.Message } ? field.MessageType : null;
        }

        return field;
    }

    /// <summary>Returns a whole message for criteria. This reveals nothing, since the server that writes the criteria has all this data.</summary>
    public IMessage? AutoFetch(string name) => name switch
    {
        "player_profile" => account.Player.Data,
        "player_inventory" => account.Inventory.Data,
        _ when AnimalName.Match(name) is { Success: true, Groups: var groups } => Animals.FirstOrDefault(animal => animal.Id == groups[1].Value),
        _ => null,
    };
}
