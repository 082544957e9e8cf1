// Written by `npm run types` from the migrations.
export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

export type Database = {
  __InternalSupabase: { PostgrestVersion: '13' };
  public: {
    Tables: {
      details: {
        Row: { post_id: number; body: string | null; author: number | null; editor: number | null };
        Insert: {
          post_id: number;
          body?: string | null;
          author?: number | null;
          editor?: number | null;
        };
        Update: {
          post_id?: number;
          body?: string | null;
          author?: number | null;
          editor?: number | null;
        };
        Relationships: [
          {
            foreignKeyName: 'details_author_fkey';
            columns: ['author'];
            isOneToOne: false;
            referencedRelation: 'tags';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'details_editor_fkey';
            columns: ['editor'];
            isOneToOne: false;
            referencedRelation: 'tags';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'details_post_id_fkey';
            columns: ['post_id'];
            isOneToOne: true;
            referencedRelation: 'posts';
            referencedColumns: ['id'];
          },
        ];
      };
      items: {
        Row: {
          id: number;
          list_id: string;
          parent_id: number | null;
          title: string;
          state: Database['public']['Enums']['item_state'];
          priority: number;
          labels: string[];
          due: string | null;
        };
        Insert: {
          id?: number;
          list_id: string;
          parent_id?: number | null;
          title: string;
          state?: Database['public']['Enums']['item_state'];
          priority?: number;
          labels?: string[];
          due?: string | null;
        };
        Update: {
          id?: number;
          list_id?: string;
          parent_id?: number | null;
          title?: string;
          state?: Database['public']['Enums']['item_state'];
          priority?: number;
          labels?: string[];
          due?: string | null;
        };
        Relationships: [
          {
            foreignKeyName: 'items_list_id_fkey';
            columns: ['list_id'];
            isOneToOne: false;
            referencedRelation: 'lists';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'items_parent_id_fkey';
            columns: ['parent_id'];
            isOneToOne: false;
            referencedRelation: 'items';
            referencedColumns: ['id'];
          },
        ];
      };
      lists: {
        Row: { id: string; name: string; owner_id: string; settings: Json; created_at: string };
        Insert: {
          id?: string;
          name: string;
          owner_id?: string;
          settings?: Json;
          created_at?: string;
        };
        Update: {
          id?: string;
          name?: string;
          owner_id?: string;
          settings?: Json;
          created_at?: string;
        };
        Relationships: [];
      };
      members: {
        Row: { list_id: string; user_id: string; role: string };
        Insert: { list_id: string; user_id: string; role?: string };
        Update: { list_id?: string; user_id?: string; role?: string };
        Relationships: [
          {
            foreignKeyName: 'members_list_id_fkey';
            columns: ['list_id'];
            isOneToOne: false;
            referencedRelation: 'lists';
            referencedColumns: ['id'];
          },
        ];
      };
      post_tags: {
        Row: { post_id: number; tag_id: number };
        Insert: { post_id: number; tag_id: number };
        Update: { post_id?: number; tag_id?: number };
        Relationships: [
          {
            foreignKeyName: 'post_tags_post_id_fkey';
            columns: ['post_id'];
            isOneToOne: false;
            referencedRelation: 'posts';
            referencedColumns: ['id'];
          },
          {
            foreignKeyName: 'post_tags_tag_id_fkey';
            columns: ['tag_id'];
            isOneToOne: false;
            referencedRelation: 'tags';
            referencedColumns: ['id'];
          },
        ];
      };
      posts: {
        Row: {
          id: number;
          title: string;
          size: number | null;
          slug: string | null;
          stars: number | null;
          'odd name': string | null;
        };
        Insert: {
          title: string;
          size?: number | null;
          stars?: number | null;
          'odd name'?: string | null;
        };
        Update: {
          title?: string;
          size?: number | null;
          stars?: number | null;
          'odd name'?: string | null;
        };
        Relationships: [];
      };
      profiles: {
        Row: { id: string; name: string };
        Insert: { id: string; name: string };
        Update: { id?: string; name?: string };
        Relationships: [];
      };
      remarks: {
        Row: { id: number; list_id: string; body: string };
        Insert: { list_id: string; body: string };
        Update: { list_id?: string; body?: string };
        Relationships: [];
      };
      tags: {
        Row: { id: number; name: string | null };
        Insert: { id: number; name?: string | null };
        Update: { id?: number; name?: string | null };
        Relationships: [];
      };
    };
    Views: {
      list_cards: { Row: { id: string | null; heading: string | null }; Relationships: [] };
      long_posts: { Row: { id: number | null; title: string | null }; Relationships: [] };
    };
    Functions: {
      add: { Args: { a: number; b?: number | null }; Returns: number };
      add_member: {
        Args: { list: string; email: string; role?: string | null };
        Returns: undefined;
      };
      caller: { Args: Record<never, never>; Returns: Json };
      echo: { Args: { '': Json }; Returns: Json };
      first_post: {
        Args: Record<never, never>;
        Returns: Database['public']['Tables']['posts']['Row'];
      };
      list_progress: { Args: { list: string }; Returns: { done: number; total: number }[] };
      lists: {
        Args: { '': Database['public']['Tables']['remarks']['Row'] };
        Returns: Database['public']['Views']['list_cards']['Row'][];
        SetofOptions: { from: 'remarks'; to: 'list_cards'; isOneToOne: true; isSetofReturn: true };
      };
      no_post: {
        Args: Record<never, never>;
        Returns: Database['public']['Tables']['posts']['Row'];
      };
      pay: { Args: Record<never, never>; Returns: undefined };
      rename_post: {
        Args: { post: number; title: string };
        Returns: Database['public']['Tables']['posts']['Row'][];
      };
      search_items:
        | { Args: { term: string }; Returns: Database['public']['Tables']['items']['Row'][] }
        | {
            Args: { min_priority: number };
            Returns: Database['public']['Tables']['items']['Row'][];
          };
      tag_names: { Args: Record<never, never>; Returns: string[] };
      total: { Args: { numbers: number[] }; Returns: number };
      urgent_items: {
        Args: { '': Database['public']['Tables']['lists']['Row'] };
        Returns: Database['public']['Tables']['items']['Row'][];
        SetofOptions: { from: 'lists'; to: 'items'; isOneToOne: false; isSetofReturn: true };
      };
    };
    Enums: { item_state: 'open' | 'done' };
    CompositeTypes: Record<never, never>;
  };
};
