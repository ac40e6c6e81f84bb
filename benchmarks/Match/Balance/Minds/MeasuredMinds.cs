using Game.Match.Animals;
using Game.Match.Bots;

namespace Benchmarks.Match;

/// <summary>Marks a bot for an animal that no bot of the game plays, so that its strength can be measured.</summary>
internal sealed class PlaysToMeasureAttribute(CharacterEnum animal) : ClassAttribute<PlayerBotController, CharacterEnum>(animal);

/// <summary>
/// Makes the bots of this program available. They are registered only for this measurement, because others should use the game's bots
/// alone.
/// </summary>
internal sealed class MeasuredMinds : IClassSource
{
    private static readonly Lock Adding = new();
    private static bool _isAdded;

    public static void Add()
    {
        lock (Adding)
        {
            if (!_isAdded)
                Classes.Add(new MeasuredMinds());

            _isAdded = true;
        }
    }

    /// <summary>Animals without any bot, which are therefore not measured.</summary>
    public static IReadOnlyList<CharacterEnum> FindMissing() =>
        [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None && !BotControllerFactory.CanPlay(animal))];

    public void Find(Type attribute, List<ClassAttribute> into)
    {
        if (attribute != typeof(PlaysAttribute))
            return;

        foreach (var mind in Classes.With<PlaysToMeasureAttribute>())
        {
            var plays = new PlaysAttribute(mind.Key);
            plays.On(mind.Class, mind.Create);
            into.Add(plays);
        }
    }
}
