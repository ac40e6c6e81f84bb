using Game.Match.Animals;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Protos;

namespace Game.Match.Bots;

/// <summary>Selects animals for bots that fit the players of a match.</summary>
public sealed partial class BotMatchmakingSelectorConfig : DataAsset
{
    [Dependency] private partial ServerDefines ServerDefines { get; }

    [Field] private List<BotConfig> _bots = [];
    [Field] private CharactersConfigObject? _characters;

    private CharactersConfigObject Characters => _characters.Exists() ? _characters : throw new InvalidOperationException($"{Name} has no characters.");

    /// <summary>Returns the key of an animal that fits the average trophies of a match.</summary>
    /// <param name="random">Used only while cheats are allowed. Otherwise the match's own random source decides.</param>
    public string? RaffleCharacter(int averageMatchPlayerTrophies, RandomSource random)
    {
        if (ServerDefines.CheatsEnabled)
            return GetRandomBotKey(random);

        var candidates = _bots.FindAll(bot => bot.MinTrophies <= averageMatchPlayerTrophies && bot.Character.ToCharacterId() is { } key && Characters.IsEnabled(key));
        var chosen = candidates.Count > 0
            ? candidates.RandomWithWeight(candidates.ConvertAll(bot => WeightOf(bot, averageMatchPlayerTrophies)), GameCore.GameRandom)
            : _bots.Random(GameCore.GameRandom);
        return chosen.Character.ToCharacterId();
    }

    public bool Brings(string characterKey) => _bots.Exists(bot => bot.Character.ToCharacterId() == characterKey);

    public string GetRandomBotKey(RandomSource random) => Characters.GetRandomCharacter(random).Key;

    /// <summary>Returns the key of a random animal among the available ones.</summary>
    public string GetRandomBotKeyFromList(IReadOnlyCollection<ConfigCharacter> availableCharacters, RandomSource random)
    {
        var playable = Characters.CharacterObjects.Where(character => availableCharacters.Any(available => available.Id == character.Key)).ToArray();
        return playable[random.Range(0, playable.Length)].Key;
    }

    /// <summary>Weight from 10, at the animal's minimum trophies, to 100 at its normal ones.</summary>
    private static int WeightOf(BotConfig bot, int trophies)
    {
        var span = Math.Max(bot.NormalTrophies - bot.MinTrophies, 1);
        return (int)MathF.Round((MathF.Min((trophies - bot.MinTrophies) / (float)span, 1) * 0.9f + 0.1f) * 100);
    }
}
