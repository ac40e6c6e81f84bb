namespace Engine;

/// <summary>The language settings of the operating system.</summary>
public interface ISystemLocale
{
    /// <summary>The user's preferred language, such as "zh", and region, such as "CN"; empty when unknown.</summary>
    (string Language, string Region) Preferred { get; }
}
