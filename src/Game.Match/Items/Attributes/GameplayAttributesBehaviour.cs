/*
 * Turns a finished set of attributes into working components on the player's object. Setup stores
 * the set, lets each key find or create its item component, registers skills with the trigger
 * controller and finally informs the listeners. The created components hold the same
 * GameplayAttributes object, so a later change to it reaches them too.
 */
using Game.Match.Simulation;
using Game.Match.Triggers;

namespace Game.Match.Items;

/// <summary>Holds the attributes of a player in this match, and creates the components of the player's items.</summary>
public sealed partial class GameplayAttributesBehaviour : GameBehaviour
{
    [Dependency] private partial ItemClasses ItemClasses { get; }

    private bool _injected;

    public GameplayAttributes Attributes { get; private set; } = new();

    /// <summary>Sets the attributes. Only the first call has an effect.</summary>
    public void Setup(GameplayAttributes attributes)
    {
        if (_injected)
            return;

        _injected = true;
        Attributes = attributes;
        InstantiateItemsBehaviours(attributes);
        SetupAbilitySystemItems(attributes);
        // This comes last, so that the item components added above are among the listeners found
        // and already have their keys.
        foreach (var listener in GetComponents<IOnItemsInitialized>())
            listener.OnItemsInitialize();
    }

    private void InstantiateItemsBehaviours(GameplayAttributes attributes)
    {
        var weapons = GameCore.Enabled ? GameCore.Config.Find<ItemWeaponPropertyData>() : null;
        foreach (var key in attributes.AvailableAttributes)
        {
            if (ItemClasses.Find(key) is { } item)
                Find(item.Class, item.Create).InjectKey(key);

            // This check does not depend on the one above: a key can belong to an item class and
            // to a weapon upgrade, and then both components get it.
            if (weapons.Exists() && weapons.Contains(key))
                Find(typeof(ItemWeaponBonusPropertyController), static () => new ItemWeaponBonusPropertyController()).InjectKey(key);
        }

        // Returns one component per type, so keys of the same class gather in a single component.
        // A new one gets its attributes before it is added, and its key only after that, because
        // BaseItemController.Setup clears the key list.
        BaseItemController Find(Type type, Func<BaseItemController> create)
        {
            if (SceneObject.GetComponent(type) is BaseItemController present)
                return present;

            var added = create();
            added.Setup(attributes);
            SceneObject.AddComponent(added);
            return added;
        }
    }

    /// <summary>Registers the items that are abilities. If several use the same attribute, only the first one gets it.</summary>
    private void SetupAbilitySystemItems(GameplayAttributes attributes)
    {
        var config = GameCore.Enabled ? GameCore.Config.Find<ItemConfig>() : null;
        if (!config.Exists() || GetComponent<TriggerExecutionController>() is not { } triggers)
            return;

        foreach (var (key, attribute) in attributes.Attributes)
        {
            // A skill matches by a value key or by its cooldown key, so a skill with two matching
            // attributes is passed on twice, once with each key and value.
            var skill = config.ItemSkillObjects.Find(skill => skill.AttributeKeys.Contains(key) || skill.CooldownAttributeKey == key);
            if (skill.Exists())
                triggers.AddTriggeredSkill(skill, key, attribute.Value);
        }
    }
}
