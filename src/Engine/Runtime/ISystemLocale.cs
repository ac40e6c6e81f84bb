namespace Engine;

/// <summary>Knows the language that the user chose for his system.</summary>
public interface ISystemLocale
{
    /// <summary>Such as "zh", and "CN"; empty when unknown.</summary>
    (string Language, string Region) Preferred { get; }
}
