/*
 * Turns the group names that IAbTestGroups gives as text into flags, names and numbers. The
 * Boolean properties each pass their own key to IsAbTestFeatureOn, so a feature whose test is
 * unknown is off. Some tests carry a setting instead: the group's name is itself the number or
 * text to use, and the methods here parse it or supply a fallback. Nothing is cached, so each call
 * asks the implementer again, and two calls can differ if the player's groups change in between.
 */
using System.Globalization;
using Game.Account.Leagues;

namespace Game.Account.AbTests;

/// <summary>The features that A/B tests switch on, and the variants that a player gets.</summary>
public static class AbTestExtensions
{
    private const string On = "true";
    private const string Default = "default";

    extension(IAbTestGroups tests)
    {
        /// <summary>True if prices and rewards grow with the player's league.</summary>
        public bool IsEconomyGroupOne => tests.IsAbTestFeatureOn("economy_group_one");

        /// <summary>True if characters are unlocked in the leagues of the new trophy road.</summary>
        public bool HasNewCharacterLeagues => tests.IsAbTestFeatureOn("trophy_road_revamp");

        /// <summary>True if there are special events, whose matches cost energy, beside the ranked ones.</summary>
        public bool HasSpecialEvents => tests.IsAbTestFeatureOn("dual_events");

        public bool IsRoogRevampOn => tests.IsAbTestFeatureOn("roog_revamp");
        public bool IsTowerOfFortuneEnabled => tests.IsAbTestFeatureOn("tower_of_fortune_enabled");
        public bool IsTeamUpSidebarEnabled => tests.IsAbTestFeatureOn("team_up_sidebar");
        public bool IsTeamUpRecommendedFromBackendEnabled => tests.IsAbTestFeatureOn("team_up_recommended_from_backend");
        public bool HasFreeReRollChest => tests.IsAbTestFeatureOn("free_re_roll_chest");
        // Independent of GetPaidReRollChestGroup, which reads a key of its own.
        public bool HasPaidReRollChest => tests.IsAbTestFeatureOn("paid_re_roll_chest");
        public bool ConsumablesHealthKitEnabled => tests.IsAbTestFeatureOn("consumables_health_kit");
        public bool IsBlastEnabled => tests.IsAbTestFeatureOn("blast_enabled");
        public bool IsSpinWheelEnabled => tests.IsAbTestFeatureOn("liveops_spin_wheel_enabled");
        public bool IsPlayerJourneyEnabled => tests.IsAbTestFeatureOn("player_journey_enabled");
        public bool IsOfferPopupEnabled => tests.IsAbTestFeatureOn("show_offer_popup");
        public bool IsCollectionsEnabled => tests.IsAbTestFeatureOn("collections_enabled");
        public bool IsRedeemCodeEnabled => tests.IsAbTestFeatureOn("redeem_code_enabled");
        public bool IsSagaMapFromLiveOpsPlatform => tests.IsAbTestFeatureOn("saga_map_from_liveops_platform");
        public bool IsCollectionsMvpOn => tests.IsAbTestFeatureOn("collections_mvp_enabled");
        public bool IsMiniCollectionsFromLiveopsPlatform => tests.IsAbTestFeatureOn("mini_collections_from_liveops_platform");
        public bool IsHandledExceptionsLoggingEnabled => tests.IsAbTestFeatureOn("handled_exceptions_logging");
        // The threshold has a separate key, so this can be on while
        // GetConnectivityRefactorApplicationPauseThreshold gives 0.
        public bool IsConnectivityRefactorApplicationPauseEnabled => tests.IsAbTestFeatureOn("connectivity_refactor_application_pause_enabled");

        // "true" and "True" both count as on. Any other name, such as "group_b", and the empty
        // text of an unknown test count as off.
        public bool IsAbTestFeatureOn(string key) => string.Equals(tests.GetAbTestGroupByKey(key), On, StringComparison.OrdinalIgnoreCase);

        /// <summary>The group of the player's trophy road.</summary>
        public string GetTrophyRoadRevampGroup() => tests.GetAbTestGroupByKey("trophy_road_revamp") == On ? "group_b" : "group_a";

        /// <summary>The group of the player's game-mode slots.</summary>
        public string GetGameSlotsAbGroup() => tests.GetGroupOrDefault("game_slots");

        // Gives "default" rather than empty text for an unknown test, so callers always get a
        // usable name.
        public string GetSagaMapConfigGroup() => tests.GetGroupOrDefault("saga_map_config_group");

        // Has no fallback, unlike the saga map's group: callers get empty text for an unknown
        // test.
        public string GetPaidReRollChestGroup() => tests.GetAbTestGroupByKey("paid_re_roll_chest_group");

        // The group's name is itself the result, unchecked, and is empty for an unknown test.
        public string GetCollectionsIconURL() => tests.GetAbTestGroupByKey("collections_mvp_icon");

        public bool IsBattlePassByLeague()
        {
            // The newer key wins whenever it has a group; the older one is asked only if that
            // group is empty.
            var group = tests.GetAbTestGroupByKey("new_battle_pass_by_league") is { Length: > 0 } current ? current : tests.GetAbTestGroupByKey("battle_pass_by_league");
            // Here any named group except "group_a" counts as on, not just "true": "group_b" gives
            // true, while "group_a", "GROUP_A" and empty text give false.
            return group.Length > 0 && !string.Equals(group, "group_a", StringComparison.OrdinalIgnoreCase);
        }

        /// <summary>The delay before the client restarts, in seconds.</summary>
        public bool TryToGetRestartGameDelay(out int seconds) => int.TryParse(tests.GetAbTestGroupByKey("restart_game_delay"), CultureInfo.InvariantCulture, out seconds);

        /// <summary>The limit to the trophies that a character loses in a match.</summary>
        public TrophyDropLimitModel GetTrophyDropModel(int previousTrophies, int maxScore, int trophiesDelta) =>
            new(tests.GetAbTestGroupByKey("trophy_drop_limit_enabled") == On, tests.GetNumber("trophy_drop_delta"), tests.GetNumber("trophy_drop_min_limit"), previousTrophies, maxScore, trophiesDelta);

        // Gives a finite number of at least 0, whatever the configuration holds: "2.5" gives 2.5,
        // while "-5", "abc" and empty text give 0. The finite check is needed because "NaN" and
        // "Infinity" parse successfully. The invariant culture keeps the point a decimal separator
        // on every system.
        public float GetConnectivityRefactorApplicationPauseThreshold() =>
            float.TryParse(tests.GetAbTestGroupByKey("connectivity_refactor_application_pause_threshold"), CultureInfo.InvariantCulture, out var seconds) && float.IsFinite(seconds)
                ? Math.Max(0, seconds)
                : 0;

        // Only whole numbers within the range of int are read: "10" gives 10, but "1.5", an
        // overflowing number and empty text give 0. GetTrophyDropModel therefore cannot tell a
        // missing setting from a configured 0.
        private int GetNumber(string key) => int.TryParse(tests.GetAbTestGroupByKey(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

        // Replaces only a missing or empty name; any other is passed on unchanged, even if no
        // configuration knows it.
        private string GetGroupOrDefault(string key) => tests.GetAbTestGroupByKey(key) is { Length: > 0 } group ? group : Default;
    }
}
